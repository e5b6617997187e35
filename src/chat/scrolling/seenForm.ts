import type { HostInstance, View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { scrollTo, setDetached } from './scrollPosition';

const MARGIN = 12;

/** How far below the upper edge of the view it stands. Phones tell late of a scroll, but not of a layout. */
function placeInView({ views, scroll }: OpenChat, view: HostInstance): number {
  const top = views.list?.content()?.getBoundingClientRect().y ?? 0;
  return view.getBoundingClientRect().y - top - scroll.offset;
}

/** The reader has come to rest: a form that waits for them, and is in sight, is what they look at. */
export function noteSeenForm(chat: OpenChat) {
  const { viewportHeight } = chat.scroll;
  const isSeen = (form: View) => {
    const top = placeInView(chat, form);
    const { height } = form.getBoundingClientRect();
    const seen = Math.min(top + height, viewportHeight) - Math.max(top, 0);
    return seen > Math.min(height, viewportHeight) / 2;
  };
  const form = [...chat.views.forms].findLast(isSeen);
  chat.scroll.seenForm = form ? { form, place: placeInView(chat, form) } : null;
}

/** A reply that goes on above it doesn't push it away from them. */
export function holdSeenForm(chat: OpenChat) {
  const { seenForm, offset } = chat.scroll;
  if (!seenForm || !chat.views.forms.has(seenForm.form)) return;
  const pushed = placeInView(chat, seenForm.form) - seenForm.place;
  if (Math.abs(pushed) >= 1) scrollTo(chat, offset + pushed);
}

/** The keyboard comes up: whoever types into a form goes on seeing where. False when nobody does. */
export function showTypedField(chat: OpenChat): boolean {
  const { typedField } = chat.views;
  if (!typedField) return false;
  const { viewportHeight, offset } = chat.scroll;
  const end = placeInView(chat, typedField) + typedField.getBoundingClientRect().height + MARGIN;
  setDetached(chat, true);
  // When the keyboard goes, nothing moves.
  chat.scroll.detachViewport = viewportHeight;
  if (end > viewportHeight) scrollTo(chat, offset + end - viewportHeight);
  noteSeenForm(chat);
  return true;
}
