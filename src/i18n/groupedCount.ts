const whole = new Intl.NumberFormat('en-US', { maximumFractionDigits: 0 });

/** "1,234,568": read alike in all languages of the app. */
export const groupedCount = (count: number): string => whole.format(Math.max(0, count));
