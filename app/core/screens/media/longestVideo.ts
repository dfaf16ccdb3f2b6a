/** Of what people add to an advertisement or send, in seconds. The texts name it, too. */
export const longestVideo = 30;
