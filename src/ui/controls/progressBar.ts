/**
 * Builds a progress bar's accessibility props: 41.6 is told as 42, an undefined percent as no
 * value.
 */
export const progressBar = (label: string, percent: number | undefined) =>
  ({
    accessible: true,
    accessibilityRole: 'progressbar',
    accessibilityLabel: label,
    'aria-valuemin': 0,
    'aria-valuemax': 100,
    'aria-valuenow': percent === undefined ? undefined : Math.round(percent),
  }) as const;
