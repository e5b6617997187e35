/*
 * Tells the user that an event was added to the calendar or changed, and opens the calendar at
 * that event on a tap. `eventTime` supplies both the text shown and the date used for the address,
 * so the card and the page it opens agree on the day.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { openAppSection } from '@/navigation/openRoutes';
import type { CalendarBody } from '@/render/markup/cardTags';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from './CardFrame';
import { cardStyles } from './cardStyles';
import { eventTime } from './eventTime';

const COPY = {
  en: { updated: 'Calendar updated', added: 'Added to Calendar', allDay: 'All day', open: 'Open Calendar' },
  'zh-CN': { updated: '已更新日历', added: '已加入日历', allDay: '全天', open: '打开日历' },
  'zh-TW': { updated: '已更新日曆', added: '已加入日曆', allDay: '全天', open: '開啟日曆' },
};

export function CalendarChangeCard({ data }: { data: CalendarBody }) {
  const copy = useCopy(COPY);
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const { event } = data;
  const time = eventTime(event, i18n.language, copy.allDay);
  // All three are needed: the time for the text and the date, the id to find the event in the
  // calendar, the title as the main line. If one is missing, no card is drawn.
  if (!time || !event.id || !event.title) return null;

  // The date picks the day and the id picks the event within the calendar section.
  const open = () =>
    openAppSection({
      pathname: '/(tabs)/mine',
      params: {
        section: 'calendar',
        date: time.date,
        event: event.id,
        tab: 'chat',
        // Differs with each tap, because opening the current address again would do nothing.
        tabNonce: `calendar-${Date.now()}`,
      },
    });
  // The whole card is one touch area; "Open Calendar" is only a label within it. Any action other
  // than "update" reads as added. An event without a colour of its own, or with an empty one, gets
  // the accent colour.
  return (
    <CardFrame onPress={open}>
      <View style={look.row}>
        <View style={[styles.bar, { backgroundColor: event.calendar_color || colors.accent }]} />
        <View style={look.texts}>
          <View style={styles.top}>
            <Text style={[look.caption, styles.status]}>
              {data.action === 'update' ? copy.updated : copy.added}
            </Text>
            <Text style={[look.caption, styles.open, { color: colors.accent }]}>{copy.open}</Text>
            <Ionicons name="chevron-forward" size={14} color={colors.accent} />
          </View>
          <Text numberOfLines={2} style={look.title}>
            {event.title}
          </Text>
          <Text numberOfLines={2} style={look.line}>
            {time.text}
          </Text>
        </View>
      </View>
    </CardFrame>
  );
}

/**
 * `stretch` makes the bar as high as the texts beside it, whether the title takes one line or two.
 * The status takes the free width, which pushes the label and its arrow to the right edge.
 */
const styles = StyleSheet.create({
  bar: { alignSelf: 'stretch', width: 4, borderRadius: 2 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  status: { flex: 1 },
  open: { fontWeight: '600' },
});
