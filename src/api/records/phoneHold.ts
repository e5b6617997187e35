/** Whether free credits wait for a verified phone number. Older servers send true, newer ones the reason. */
export const phoneHold = (value: unknown): boolean => value === true || value === 'phone';
