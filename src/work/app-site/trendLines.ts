/*
 * Computes the geometry of the trend chart without drawing anything: days and a width go in, and
 * grid lines, date labels and polyline strings come out. Both lines use the same scale, so their
 * heights can be compared.
 */
import type { AppSiteDay } from './appSite';

export const TREND_HEIGHT = 190;
/** Space beside the lines. The left one holds the numbers of the grid. */
export const TREND_LEFT = 34;
export const TREND_RIGHT = 8;

// In points, from the top of the chart.
export const TREND_DATES_Y = 184;
const BASELINE_Y = 166;
const PLOT_HEIGHT = 156;
const MAX_DATE_LABELS = 6;

type Trend = {
  readonly grid: readonly { readonly fraction: number; readonly value: number; readonly y: number }[];
  readonly dates: readonly { readonly x: number; readonly text: string }[];
  /** Points of a polyline: "34.0,166.0 39.5,120.3". */
  readonly pageviews: string;
  readonly visitors: string;
};

export function trendOf(
  days: readonly AppSiteDay[],
  width: number,
  formatDate: (date: string) => string,
): Trend {
  const plotWidth = Math.max(1, width - TREND_LEFT - TREND_RIGHT);
  // The minimum of 1 avoids a division by zero when there are no days or no visits.
  const maxCount = Math.max(1, ...days.flatMap(({ pageviews, visitors }) => [pageviews ?? 0, visitors ?? 0]));
  const yOf = (value: number) => BASELINE_Y - (value / maxCount) * PLOT_HEIGHT;
  // A single day is centred, which also avoids dividing by zero.
  const xOf = (index: number) => TREND_LEFT + (days.length > 1 ? index / (days.length - 1) : 0.5) * plotWidth;
  const pointsOf = (countOf: (day: AppSiteDay) => number | null | undefined) =>
    days.map((day, index) => `${xOf(index).toFixed(1)},${yOf(countOf(day) ?? 0).toFixed(1)}`).join(' ');
  const labelInterval = Math.ceil(days.length / MAX_DATE_LABELS);
  return {
    grid: ([0, 0.5, 1] as const).map((fraction) => {
      // The line's height follows the rounded value, not the fraction: with a maximum of 3, the
      // middle line stands at 2, not at 1.5.
      const value = Math.round(fraction * maxCount);
      return { fraction, value, y: yOf(value) };
    }),
    dates: days.flatMap(({ date }, index) =>
      index % labelInterval ? [] : [{ x: xOf(index), text: formatDate(date) }],
    ),
    pageviews: pointsOf((day) => day.pageviews),
    visitors: pointsOf((day) => day.visitors),
  };
}
