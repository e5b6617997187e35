import { StyleSheet, View } from 'react-native';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import type { CardStep } from '../steps/rows/toolPresentation';
import { CardFrame } from './CardFrame';

/** Most questions are answered, and one line then. */
const HEIGHTS: Readonly<Record<CardStep, number>> = { ask_user_question: 36, show_card: 220 };
const SPINNER_AFTER_MS = 400;

/** Keeps the room of a card that is on its way. */
export const LeftOutCard = ({ card }: { card: CardStep }) => (
  <CardFrame>
    <View style={[styles.room, { height: HEIGHTS[card] }]}>
      <LateSpinner after={SPINNER_AFTER_MS} />
    </View>
  </CardFrame>
);

const styles = StyleSheet.create({ room: { alignItems: 'center', justifyContent: 'center' } });
