/** Something that whoever starts the services can put right. The message says how. */
export class StartError extends Error {}
