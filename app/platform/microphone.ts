// Records sound from the microphone as WAV. Callers must close the microphone, or the browser keeps showing that it is
// in use.

import { newId } from '#wire/newId.ts';
import workletUrl from './soundWorklet.js?url&no-inline';

/** Samples per second; enough for speech. */
const targetSampleRate = 16_000;

/** `isRefused` means that access was denied. Otherwise, there is no microphone or the page was loaded without HTTPS. */
export class MicrophoneError extends Error {
  constructor(readonly isRefused: boolean) {
    super(isRefused ? 'Access to the microphone was denied.' : 'There is no microphone.');
  }
}

export const microphone = {
  /** Whether `open` will ask the user for permission. Undefined if the browser does not support this check. */
  async needsPrompt(): Promise<boolean | undefined> {
    const permission = await navigator.permissions?.query({ name: 'microphone' }).catch(() => undefined);
    return permission && permission.state === 'prompt';
  },

  /** Asks the user for permission if they have not decided yet. */
  async open(): Promise<Microphone> {
    if (!navigator.mediaDevices) throw new MicrophoneError(false);
    try {
      return new Microphone(await navigator.mediaDevices.getUserMedia({ audio: true }));
    } catch (error) {
      throw new MicrophoneError(error instanceof Error && error.name === 'NotAllowedError');
    }
  },
};

export class Microphone {
  /**
   * Uses the device's default sample rate, because some browsers cannot connect the microphone to a context with any
   * other rate. `finish` converts the recording to `targetSampleRate`.
   */
  private readonly context = new AudioContext();
  private readonly chunks: Float32Array<ArrayBuffer>[] = [];

  constructor(private readonly stream: MediaStream) {}

  async record(): Promise<void> {
    await this.context.audioWorklet.addModule(workletUrl);
    await this.context.resume();
    const listener = new AudioWorkletNode(this.context, 'listener', { numberOfOutputs: 0 });
    listener.port.onmessage = ({ data }) => this.chunks.push(data);
    this.context.createMediaStreamSource(this.stream).connect(listener);
  }

  close(): void {
    for (const track of this.stream.getTracks()) track.stop();
    if (this.context.state !== 'closed') void this.context.close();
  }

  /** Closes the microphone and returns the recording. */
  async finish(): Promise<File> {
    const { sampleRate } = this.context;
    this.close();
    const sound = new Float32Array(this.chunks.reduce((length, chunk) => length + chunk.length, 0));
    let offset = 0;
    for (const chunk of this.chunks) {
      sound.set(chunk, offset);
      offset += chunk.length;
    }
    return new File([encodeWav(await resample(sound, sampleRate))], `${newId()}.wav`, { type: 'audio/wav' });
  }
}

async function resample(sound: Float32Array<ArrayBuffer>, sourceSampleRate: number): Promise<Float32Array> {
  const length = Math.max(1, Math.round((sound.length * targetSampleRate) / sourceSampleRate));
  const context = new OfflineAudioContext(1, length, targetSampleRate);
  const buffer = context.createBuffer(1, Math.max(1, sound.length), sourceSampleRate);
  buffer.copyToChannel(sound, 0);
  const source = new AudioBufferSourceNode(context, { buffer });
  source.connect(context.destination);
  source.start();
  return (await context.startRendering()).getChannelData(0);
}

/** Encodes one channel with 16 bits per sample. */
function encodeWav(samples: Float32Array): ArrayBuffer {
  const bytes = samples.length * 2;
  const file = new DataView(new ArrayBuffer(44 + bytes));
  const writeText = (offset: number, text: string) => {
    for (let n = 0; n < text.length; n++) file.setUint8(offset + n, text.charCodeAt(n));
  };
  writeText(0, 'RIFF');
  file.setUint32(4, 36 + bytes, true);
  writeText(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, targetSampleRate, true);
  file.setUint32(28, targetSampleRate * 2, true);
  file.setUint16(32, 2, true);
  file.setUint16(34, 16, true);
  writeText(36, 'data');
  file.setUint32(40, bytes, true);
  for (const [n, sample] of samples.entries())
    file.setInt16(44 + n * 2, Math.max(-1, Math.min(1, sample)) * 0x7fff, true);
  return file.buffer;
}
