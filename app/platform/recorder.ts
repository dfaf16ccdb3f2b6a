// Records video from a camera.

import { newId } from '#wire/newId.ts';

/** In order of preference. "video/mp4" alone may produce a codec that older iPhones cannot play. */
const preferredTypes = ['video/mp4;codecs=avc1.42E01E,mp4a.40.2', 'video/mp4;codecs=avc1', 'video/webm', 'video/mp4'];

export interface Recording {
  /** Resolves when the recording is stopped or the camera becomes unavailable. */
  file: Promise<File>;
  stop(): void;
}

export function startRecording(stream: MediaStream): Recording {
  const mimeType = preferredTypes.find((type) => MediaRecorder.isTypeSupported(type));
  const recorder = new MediaRecorder(stream, { mimeType, videoBitsPerSecond: 4_000_000 });
  const parts: Blob[] = [];
  const file = new Promise<File>((resolve, reject) => {
    recorder.ondataavailable = ({ data }) => parts.push(data);
    recorder.onerror = reject;
    recorder.onstop = () => {
      const type = recorder.mimeType.split(';')[0] as string;
      resolve(new File(parts, `${newId()}.${type.split('/')[1]}`, { type }));
    };
  });
  recorder.start();
  return {
    file,
    stop: () => recorder.state === 'recording' && recorder.stop(),
  };
}
