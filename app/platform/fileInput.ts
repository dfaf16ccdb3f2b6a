// The phone's own way to choose pictures, videos and files, or to take a picture with its own camera.

/** What iPhones are asked for decides what they hand out: for these they convert their own format. */
const accepted = {
  picture: 'image/jpeg,image/png,image/webp',
  video: 'video/*',
  audio: 'audio/*',
};

interface Choice {
  /** Without any, everything can be chosen. */
  kinds?: (keyof typeof accepted)[];
  multiple?: boolean;
  /** Opens the phone's own camera in place of its gallery. */
  camera?: boolean;
}

/** To be called within a tap. Gives no file when the person chose none. */
export function chooseFiles({ kinds = [], multiple = false, camera = false }: Choice = {}): Promise<File[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = kinds.map((kind) => accepted[kind]).join();
  input.multiple = multiple;
  if (camera) input.setAttribute('capture', 'environment');
  // An iPhone forgets an input that is not part of the page.
  input.hidden = true;
  document.body.append(input);
  return new Promise((resolve) => {
    const answer = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.onchange = answer;
    input.oncancel = answer;
    input.click();
  });
}
