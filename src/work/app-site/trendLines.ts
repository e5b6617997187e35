import type { AppSiteDay } from './appSite';

export const TREND_HEIGHT = 190;
export const TREND_LEFT = 34;
export const TREND_RIGHT = 8;

const FOOT = 166;
const RISE = 156;
const MOST_DATES = 6;

type Trend = {
  readonly grid: readonly { readonly part: number; readonly value: number; readonly y: number }[];
  readonly dates: readonly { readonly x: number; readonly text: string }[];
  readonly pageviews: string;
  readonly visitors: string;
};

export function trendOf(days: readonly AppSiteDay[], width: number, nameOf: (date: string) => string): Trend {
  const plot = Math.max(1, width - TREND_LEFT - TREND_RIGHT);
  const most = Math.max(1, ...days.flatMap(({ pageviews, visitors }) => [pageviews ?? 0, visitors ?? 0]));
  const yOf = (value: number) => FOOT - (value / most) * RISE;
  const xOf = (place: number) => TREND_LEFT + (days.length > 1 ? place / (days.length - 1) : 1 / 2) * plot;
  const line = (countOf: (day: AppSiteDay) => number | null | undefined) =>
    days.map((day, place) => `${xOf(place).toFixed(1)},${yOf(countOf(day) ?? 0).toFixed(1)}`).join(' ');
  const apart = Math.ceil(days.length / MOST_DATES);
  return {
    grid: ([0, 0.5, 1] as const).map((part) => {
      const value = Math.round(part * most);
      return { part, value, y: yOf(value) };
    }),
    dates: days.flatMap(({ date }, place) => (place % apart ? [] : [{ x: xOf(place), text: nameOf(date) }])),
    pageviews: line((day) => day.pageviews),
    visitors: line((day) => day.visitors),
  };
}
