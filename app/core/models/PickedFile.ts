/**
 * A file that the person picked, recorded or edited and that is not uploaded yet: its name, size, media type and content
 * in one. It never changes; an edited picture is a new file.
 */
export type PickedFile = File;
