// Runs beside the page, where sound passes: hands on all that it hears.

registerProcessor(
  'listener',
  class extends AudioWorkletProcessor {
    process([[samples]]) {
      if (samples) this.port.postMessage(samples.slice());
      return true;
    }
  },
);
