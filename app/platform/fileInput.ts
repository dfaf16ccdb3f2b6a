// Lets the user choose pictures, videos and files with the phone's own picker, or take a picture with its camera app.

/**
 * File types to ask for. iPhones convert their photos to one of these types, because their own format is not listed.
 */
const acceptByKind = {
  picture: 'image/jpeg,image/png,image/webp',
  video: 'video/*',
  audio: 'audio/*',
};

interface ChooseFilesOptions {
  /** If empty, files of every type can be chosen. */
  kinds?: (keyof typeof acceptByKind)[];
  multiple?: boolean;
  /** Opens the phone's camera app instead of its gallery. */
  camera?: boolean;
}

/** Must be called within a user gesture. Resolves with no files if the user cancels. */
export function chooseFiles({
  kinds = [],
  multiple = false,
  camera = false,
}: ChooseFilesOptions = {}): Promise<File[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = kinds.map((kind) => acceptByKind[kind]).join();
  input.multiple = multiple;
  if (camera) input.setAttribute('capture', 'environment');
  // iPhones discard a file input that is not part of the page.
  input.hidden = true;
  document.body.append(input);
  return new Promise((resolve) => {
    const finish = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.onchange = finish;
    input.oncancel = finish;
    input.click();
  });
}
