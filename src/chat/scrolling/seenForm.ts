import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { scrollTo } from './scrollPosition';

/** How far below the upper edge of the view it stands. Phones tell late of a scroll, but not of a layout. */
function placeInView({ views, scroll }: OpenChat, form: View): number {
  const top = views.list?.content()?.getBoundingClientRect().y ?? 0;
  return form.getBoundingClientRect().y - top - scroll.offset;
}

/** The reader has come to rest: a form that waits for them, and is in sight, is what they look at. */
export function noteSeenForm(chat: OpenChat) {
  const { viewportHeight } = chat.scroll;
  const isSeen = (form: View) => {
    const middle = placeInView(chat, form) + form.getBoundingClientRect().height / 2;
    return middle > 0 && middle < viewportHeight;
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
