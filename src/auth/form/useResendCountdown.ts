import { useCallback, useEffect, useState } from 'react';

export function useResendCountdown() {
  const [end, setEnd] = useState(0);
  const [now, setNow] = useState(0);
  const seconds = Math.max(0, Math.ceil((end - now) / 1000));
  const running = seconds > 0;

  // Ticks read the clock, because timers pause while the app is in the background.
  useEffect(() => {
    if (!running) return;
    const ticking = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(ticking);
  }, [running]);

  const start = useCallback((forSeconds: number) => {
    const startedAt = Date.now();
    setNow(startedAt);
    setEnd(startedAt + forSeconds * 1000);
  }, []);
  return { seconds, start };
}
