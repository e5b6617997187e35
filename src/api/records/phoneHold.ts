/** Whether free credits wait for a verified number: older servers say true, newer ones what they wait for. */
export const phoneHold = (value: unknown): boolean => value === true || value === 'phone';
