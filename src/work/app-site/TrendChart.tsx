/*
 * Draws page views and visitors per day as two lines over a dashed grid, with a legend below. The
 * drawing area reports its width on layout, trendOf turns the days and that width into coordinates
 * and labels, and the SVG elements only place the results. The drawing is hidden from screen
 * readers, while the legend stays readable.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { G, Line, Polyline, Text as SvgText } from 'react-native-svg';
import { type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { AppSiteDay } from './appSite';
import { TREND_DATES_Y, TREND_HEIGHT, TREND_LEFT, TREND_RIGHT, trendOf } from './trendLines';

/**
 * Used for both the line and its legend dot, which must match. Unlike the page view color, it
 * doesn't change with the theme.
 */
const VISITORS_COLOR = '#8e8e93';
const SHORT_DATE: DateFields = { month: '2-digit', day: '2-digit' };

export function TrendChart({ days }: { days: readonly AppSiteDay[] }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  // Zero means not measured yet, and the SVG is left out until then. The canvas has a fixed
  // height, so the legend doesn't move when the drawing appears.
  const [width, setWidth] = useState(0);
  const trend = useMemo(() => {
    // UTC keeps the labels independent of the device's time zone. Midnight UTC on 1 March, for
    // example, would otherwise be labelled as the last day of February in New York. A date that
    // can't be parsed gets an empty label.
    const dates = dateFormatter(i18n.language, SHORT_DATE, 'UTC');
    return trendOf(days, width, (date) => {
      const time = parseTs(date);
      return (time && dates?.format(time)) ?? '';
    });
  }, [days, width, i18n.language]);
  // Shared by grid numbers and dates. The numbers end 6 points left of the plot and sit 4 points
  // below their grid line's y, because SVG places text by its baseline.
  const label = { fill: colors.textDim, fontSize: 11, fontFamily: 'sans-serif' };
  // Without fill 'none', SVG would fill the area enclosed by each polyline. Visitors are drawn
  // last, so their line covers the page views where both coincide.
  const line = { fill: 'none', strokeWidth: 2, strokeLinejoin: 'round', strokeLinecap: 'round' } as const;
  return (
    <View>
      <View
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.canvas}
      >
        {width > 0 && (
          <Svg width={width} height={TREND_HEIGHT}>
            {trend.grid.map(({ fraction, y, value }) => (
              <G key={fraction}>
                <Line
                  x1={TREND_LEFT}
                  x2={width - TREND_RIGHT}
                  y1={y}
                  y2={y}
                  stroke={colors.border}
                  strokeDasharray="3 4"
                />
                <SvgText {...label} x={TREND_LEFT - 6} y={y + 4} textAnchor="end">
                  {groupedCount(value)}
                </SvgText>
              </G>
            ))}
            {trend.dates.map(({ x, text }) => (
              <SvgText key={text} {...label} x={x} y={TREND_DATES_Y} textAnchor="middle">
                {text}
              </SvgText>
            ))}
            <Polyline {...line} points={trend.pageviews} stroke={colors.ink} />
            <Polyline {...line} points={trend.visitors} stroke={VISITORS_COLOR} />
          </Svg>
        )}
      </View>
      <View style={styles.legend}>
        <LegendEntry color={colors.ink} text={t('sites.pageviews')} />
        <LegendEntry color={VISITORS_COLOR} text={t('sites.visitors')} />
      </View>
    </View>
  );
}

function LegendEntry({ color, text }: { color: string; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.legendEntry}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <Text style={[styles.name, { color: colors.textDim }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  canvas: { height: TREND_HEIGHT },
  legend: { flexDirection: 'row', justifyContent: 'center', gap: 16, marginTop: 8 },
  legendEntry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  name: { fontSize: 12, lineHeight: 16 },
});
