/**
 * Holds dialling codes without the plus sign and loose shape checks for phone numbers and email
 * addresses.
 */
export const SMS_UNAVAILABLE_DIALS = ['55'];
/** Country codes whose numbers aren't accepted. */
export const CLOSED_DIALS = ['7', '52', '60', '62', '63', '84', '966'];

export const hasDial = (phone: string, dials: readonly string[]) =>
  dials.some((dial) => phone.startsWith(`+${dial}`));

/**
 * A plus sign, then 7 to 15 digits with no leading zero.
 */
export const isPhone = (text: string) => /^\+[1-9]\d{6,14}$/.test(text);
export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
