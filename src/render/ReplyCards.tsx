import { StyleSheet, View } from 'react-native';
import { space } from '@/ui/theme/scales';
import { AppShareCard } from './cards/AppShareCard';
import BotCard from './cards/BotCard';
import { BuildCard } from './cards/builds/BuildCard';
import { CalendarChangeCard } from './cards/CalendarChangeCard';
import type { StructuredChartMarker } from './cards/charts/chartMarkers';
import StructuredChartCard from './cards/charts/StructuredChartCard';
import StructuredChartV2Card from './cards/charts/StructuredChartV2Card';
import { DeckCard } from './cards/deck/DeckCard';
import { MapCard } from './cards/map/MapCard';
import { SkillCard } from './cards/SkillCard';
import type { ReplyCardLists } from './replyCards';

type ReplyCardsProps = {
  cards: ReplyCardLists;
  /** Those that the text has no place for. */
  charts: readonly StructuredChartMarker[];
  conversationId: string;
  messageId: string;
  /** Inside the bubble of a message. */
  plain: boolean;
  fg: string;
  /** False: pages in cards wait for a tap. */
  autoEmbed: boolean;
};

/** The cards that follow a message text. */
export const ReplyCards = ({
  cards,
  charts,
  conversationId,
  messageId,
  plain,
  fg,
  autoEmbed,
}: ReplyCardsProps) => {
  const { deck, charts: _, ...lists } = cards;
  if (!deck && !charts.length && Object.values(lists).every(({ length }) => !length)) return null;
  return (
    <View style={styles.cards}>
      {deck && <DeckCard data={deck} conversationId={conversationId} />}
      {charts.map(({ id, v }) =>
        v === 2 ? (
          <StructuredChartV2Card key={id} artifactId={id} autoLoad={autoEmbed} />
        ) : (
          <StructuredChartCard key={id} artifactId={id} />
        ),
      )}
      {cards.maps.map((map) => (
        <MapCard key={JSON.stringify(map)} data={map} plain={plain} fg={fg} autoEmbed={autoEmbed} />
      ))}
      {cards.apps.map((app) => (
        <AppShareCard key={app.token || app.url} data={app} improvable conversationId={conversationId} />
      ))}
      {cards.skills.map((skill) => (
        <SkillCard key={skill.id} data={skill} />
      ))}
      {cards.bots.map((bot) => (
        <BotCard key={`${bot.kind} ${bot.id}`} data={bot} />
      ))}
      {cards.builds.map((build) => (
        <BuildCard key={build.jobId} data={build} messageId={messageId} conversationId={conversationId} />
      ))}
      {cards.calendars.map((change) => (
        <CalendarChangeCard key={`${change.action} ${change.event.id}`} data={change} />
      ))}
    </View>
  );
};

// They stand closer to each other than to the text.
const styles = StyleSheet.create({ cards: { gap: space.sm, marginVertical: space.xs } });
