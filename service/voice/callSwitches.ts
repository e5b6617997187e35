type Close = { code: number; when: 'start' | 'reply' | 'saved' };

const allOn = () => ({
  config: { enabled: true, video: true, camera: true, screen: true },
  /** Without voices there are no calls. */
  hasVoices: true,
  getsReady: true,
  /** The next calls end like this: at once, during a reply, or before it is saved. */
  closes: null as Close | null,
});

export function createCallSwitches() {
  const switches = allOn();
  return Object.assign(switches, { reset: () => void Object.assign(switches, allOn()) });
}

export type CallSwitches = ReturnType<typeof createCallSwitches>;
