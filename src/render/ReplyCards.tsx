/*
 * Draws the cards that belong below a message's text, list by list. `cardViews` holds one drawing
 * function for each kind of list, and its keys also set which lists are drawn and in what order.
 * `ReplyCards` splits its props into the lists and a context, which is handed to each drawing
 * function. Every list has its own error boundary, so a failure stays within one kind of card.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AppShareCard } from './cards/AppShareCard';
import BotCard from './cards/BotCard';
import { BuildCard } from './cards/builds/BuildCard';
import { CalendarChangeCard } from './cards/CalendarChangeCard';
import StructuredChartCard from './cards/charts/StructuredChartCard';
import StructuredChartV2Card from './cards/charts/StructuredChartV2Card';
import { DeckCard } from './cards/deck/DeckCard';
import { MapCard } from './cards/map/MapCard';
import { SkillCard } from './cards/SkillCard';
import type { CardList, ReplyCardLists } from './markup/cardKinds';

type CardContext = {
  conversationId: string;
  messageId: string;
  /** Shown in the bubble of a user's message. */
  plain: boolean;
  /** Text colour. */
  fg: string;
  /** Charts and maps that are web pages load without a tap. */
  autoEmbed: boolean;
};

/**
 * Ties each list to the type of its own cards. A kind added to `CardList` doesn't compile until
 * `cardViews` has an entry for it.
 */
type CardViews = {
  [List in CardList]: (card: ReplyCardLists[List][number], context: CardContext) => ReactNode;
};

/** The order here is the order of the cards below the text. `markup/cardKinds.ts` says what else makes a card. */
const cardViews: CardViews = {
  decks: (deck, { conversationId }) => <DeckCard key="deck" data={deck} conversationId={conversationId} />,
  // Only version 2 is told whether to load by itself; any other version takes the older card.
  charts: ({ id, v }, { autoEmbed }) =>
    v === 2 ? (
      <StructuredChartV2Card key={id} artifactId={id} autoLoad={autoEmbed} />
    ) : (
      <StructuredChartCard key={id} artifactId={id} />
    ),
  // The whole data serves as the key, so a map whose data changes is mounted anew and keeps no
  // state of the previous one.
  maps: (map, { plain, fg, autoEmbed }) => (
    <MapCard key={JSON.stringify(map)} data={map} plain={plain} fg={fg} autoEmbed={autoEmbed} />
  ),
  apps: (app, { conversationId }) => (
    <AppShareCard key={app.token || app.url} data={app} improvable conversationId={conversationId} />
  ),
  skills: (skill) => <SkillCard key={skill.id} data={skill} />,
  // The kind is part of the key, so two bots of different kinds may share an id.
  bots: (bot) => <BotCard key={`${bot.kind} ${bot.id}`} data={bot} />,
  builds: (build, { messageId, conversationId }) => (
    <BuildCard key={build.jobId} data={build} messageId={messageId} conversationId={conversationId} />
  ),
  calendars: (change) => <CalendarChangeCard key={`${change.action} ${change.event.id}`} data={change} />,
};

/**
 * `Object.keys` returns such names in the order they were written, which is what makes the order
 * above count. Its type is only `string[]`, hence the cast.
 */
const CARD_LISTS = Object.keys(cardViews) as CardList[];

/**
 * The type parameter keeps list and drawing function together: with a plain `CardList`, TypeScript
 * couldn't tell that the card fits the function.
 */
const drawCards = <List extends CardList>(list: List, cards: ReplyCardLists, context: CardContext) =>
  cards[list].map((card: ReplyCardLists[List][number]) => cardViews[list](card, context));

function BrokenCard() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return <Text style={[font.label, { color: colors.textDim }]}>{t('common.error')}</Text>;
}

/**
 * With all lists empty this gives `false`, which React draws as nothing; an empty `View` would
 * still add its margins. A card that throws takes its whole list with it: of two skills with one
 * broken, neither is shown, only one error text.
 */
export const ReplyCards = ({ cards, ...context }: CardContext & { cards: ReplyCardLists }) =>
  CARD_LISTS.some((list) => cards[list].length) && (
    <View style={styles.cards}>
      {CARD_LISTS.map((list) => (
        <ErrorBoundary key={list} where={`${list} in a reply`} fallback={<BrokenCard />}>
          {drawCards(list, cards, context)}
        </ErrorBoundary>
      ))}
    </View>
  );

const styles = StyleSheet.create({ cards: { gap: space.sm, marginVertical: space.xs } });
