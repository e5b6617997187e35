import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { type PlatformCardItem, platformValue, platformWord } from './platformCard';
import type { PlatformFacts } from './platformCardView';
import type { PlatformCopy } from './platformCopy';

export type ActionView = ReturnType<typeof actionView>;

/** The texts and links of a card that opens an app with something prepared: a message, a ride, a song. */
export function actionView(item: PlatformCardItem, facts: PlatformFacts, copy: PlatformCopy) {
  const action = item.action ?? {};
  const type = platformWord(action.type);
  const provider = platformWord(action.provider);
  const isRide = type === 'ride';
  /** The app takes no text from a link: it is copied, and the user pastes it there. */
  const needsPaste = platformValue(action.capability) === 'copy_then_open';
  const message = platformValue(action.message);
  const query = platformValue(action.query);

  const apps: Readonly<Partial<Record<string, string>>> = { didi: copy.didi, uber: 'Uber' };
  const buttonTemplate = needsPaste && (isRide || type === 'music') ? copy.copyAndOpen : copy.open;
  const app = type === 'message' ? 'WhatsApp' : (isRide && apps[provider]) || facts.platform;
  const kinds: Readonly<Partial<Record<string, string>>> = {
    message: copy.messageKind,
    music: copy.searchKind,
    ride: needsPaste ? copy.tripToPaste : copy.tripKind,
  };
  const texts: Readonly<Partial<Record<string, string>>> = {
    message: message || facts.snippet,
    music: query || facts.snippet,
  };
  const text = texts[type] || facts.title;
  const destination = platformValue(action.destination) || facts.title;
  const copyText = platformValue(action.copy_text);
  return {
    type,
    kind: kinds[type] ?? copy.actionKind,
    text,
    ride: isRide && {
      pickup: needsPaste ? '' : platformValue(action.pickup) || copy.myLocation,
      destination,
    },
    /** The text to be copied; "" when the card shows the same text anyway. */
    textToCopy: copyText === (isRide ? destination : text) ? '' : copyText,
    // Removes the space that the template has before a Chinese app name.
    button: fillPlaceholders(buttonTemplate, [app]).replace(' 滴滴', '滴滴').trim(),
    copiedNotice: type === 'music' ? copy.searchCopied : copy.tripCopied,
    stats: platformValue(item.stats),
    copyText,
    appLink: platformValue(action.native_url),
    webLink: platformValue(action.web_url) || facts.target,
  };
}
