import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { type PlatformCardItem, platformValue, platformWord } from './platformCard';
import type { PlatformFacts } from './platformCardView';
import type { PlatformCopy } from './platformCopy';

export type ActionView = ReturnType<typeof actionView>;

export function actionView(item: PlatformCardItem, facts: PlatformFacts, copy: PlatformCopy) {
  const action = item.action ?? {};
  const type = platformWord(action.type);
  const provider = platformWord(action.provider);
  const ride = type === 'ride';
  const paste = platformValue(action.capability) === 'copy_then_open';
  const message = platformValue(action.message);
  const query = platformValue(action.query);

  const apps: Readonly<Partial<Record<string, string>>> = { didi: copy.didi, uber: 'Uber' };
  const open = paste && (ride || type === 'music') ? copy.copyAndOpen : copy.open;
  const app = type === 'message' ? 'WhatsApp' : (ride && apps[provider]) || facts.platform;
  const kinds: Readonly<Partial<Record<string, string>>> = {
    message: copy.messageKind,
    music: copy.searchKind,
    ride: paste ? copy.tripToPaste : copy.tripKind,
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
    ride: ride && {
      pickup: paste ? '' : platformValue(action.pickup) || copy.myLocation,
      destination,
    },
    /** The text to be copied; "" when the card shows the same text anyway. */
    textToCopy: copyText === (ride ? destination : text) ? '' : copyText,
    // Removes the space that the template has before a Chinese app name.
    button: fillPlaceholders(open, [app]).replace(' 滴滴', '滴滴').trim(),
    copied: type === 'music' ? copy.searchCopied : copy.tripCopied,
    stats: platformValue(item.stats),
    copyText,
    appLink: platformValue(action.native_url),
    webLink: platformValue(action.web_url) || facts.target,
  };
}
