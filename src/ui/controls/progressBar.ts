/** What makes a view a progress bar, by ear. Without `percent` nobody can tell how far it has come. */
export const progressBar = (label: string, percent: number | undefined) =>
  ({
    accessible: true,
    accessibilityRole: 'progressbar',
    accessibilityLabel: label,
    'aria-valuemin': 0,
    'aria-valuemax': 100,
    'aria-valuenow': percent === undefined ? undefined : Math.round(percent),
  }) as const;
