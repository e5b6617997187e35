export const PCM_RATE = 16_000;

export function createPcmReducer(rate: number): (samples: Float32Array) => Uint8Array {
  const step = rate / PCM_RATE;
  let rest = new Float32Array(0);
  let next = 0;

  return (samples) => {
    const joined = new Float32Array(rest.length + samples.length);
    joined.set(rest);
    joined.set(samples, rest.length);
    const count = Math.max(0, Math.floor((joined.length - next) / step));
    const out = new DataView(new ArrayBuffer(count * 2));
    for (let index = 0; index < count; index += 1) {
      const from = Math.floor(next + index * step);
      const to = Math.max(from + 1, Math.floor(next + (index + 1) * step));
      let sum = 0;
      for (let at = from; at < to; at += 1) sum += joined[at] ?? 0;
      const sample = Math.max(-1, Math.min(1, sum / (to - from)));
      out.setInt16(index * 2, Math.round(sample * 32_767), true);
    }
    const used = next + count * step;
    const whole = Math.min(joined.length, Math.floor(used));
    rest = joined.slice(whole);
    next = used - whole;
    return new Uint8Array(out.buffer);
  };
}
