/**
 * A file that the user picked, recorded or edited and that is not uploaded yet. Files are immutable: editing a picture
 * creates a new file.
 */
export type PickedFile = File;
