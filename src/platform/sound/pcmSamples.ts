/** Samples per second that the server expects. */
export const PCM_RATE = 16_000;

/**
 * Converts recorded samples to `PCM_RATE` and 16 bits. Each output sample is the average of the input samples
 * in its time. What remains of one chunk is added to the next.
 */
export function createPcmResampler(rate: number): (samples: Float32Array) => Uint8Array {
  const step = rate / PCM_RATE;
  let leftover = new Float32Array(0);
  /** Where the next output sample begins in `leftover`, as a fraction of an input sample. */
  let offset = 0;

  return (samples) => {
    const joined = new Float32Array(leftover.length + samples.length);
    joined.set(leftover);
    joined.set(samples, leftover.length);
    const count = Math.max(0, Math.floor((joined.length - offset) / step));
    const output = new DataView(new ArrayBuffer(count * 2));
    for (let index = 0; index < count; index += 1) {
      const from = Math.floor(offset + index * step);
      const to = Math.max(from + 1, Math.floor(offset + (index + 1) * step));
      let sum = 0;
      for (let at = from; at < to; at += 1) sum += joined[at] ?? 0;
      const sample = Math.max(-1, Math.min(1, sum / (to - from)));
      output.setInt16(index * 2, Math.round(sample * 32_767), true);
    }
    const end = offset + count * step;
    const consumed = Math.min(joined.length, Math.floor(end));
    leftover = joined.slice(consumed);
    offset = end - consumed;
    return new Uint8Array(output.buffer);
  };
}
