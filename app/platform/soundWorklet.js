// Audio worklet that sends the samples it receives to the page.

registerProcessor(
  'listener',
  class extends AudioWorkletProcessor {
    process([[samples]]) {
      if (samples) this.port.postMessage(samples.slice());
      return true;
    }
  },
);
