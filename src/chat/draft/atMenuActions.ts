import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill } from '@/api/endpoints/work/skills';
import type { OpenChat } from '@/chat/openChat';
import type { AtMenuItem, PickerKind } from '@/composer/at-menu/atMenu';
import { parseAtTrigger, stripAtTrigger } from '@/composer/at-menu/atTrigger';
import { recordRecentConnector, recordRecentSkill } from '@/composer/at-menu/recentPicks';
import { connectorName, skillName } from '@/i18n/catalogNames';
import { getUiLanguage } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { openPage } from './composerPages';
import { selectInComposer } from './composerText';
import { changeDraft } from './draft';

export function toggleConnector(chat: OpenChat, source: ConnectorPlatform) {
  const { id, color, mono, logo } = source;
  const connectors = chat.draft.get().mentionChips;
  const others = connectors.filter((chip) => chip.id !== id);
  if (others.length < connectors.length) return changeDraft(chat, { mentionChips: others });
  const name = connectorName(source, getUiLanguage());
  changeDraft(chat, { mentionChips: [...others, { id, name, color, mono, logo }] });
  recordRecentConnector(chat.user.id, id);
}

type ChosenSkill = Pick<Skill, 'id' | 'name_zh' | 'name_en' | 'icon'>;

export function chooseSkill(chat: OpenChat, skill: ChosenSkill) {
  const { id, icon } = skill;
  changeDraft(chat, { skill: { id, name: skillName(skill, getUiLanguage()), icon } });
  recordRecentSkill(chat.user.id, skill);
}

/** Removes the "@" and the letters after it that opened the menu. */
function stripTrigger(chat: OpenChat) {
  const { text } = chat.draft.get();
  const trigger = parseAtTrigger(text, chat.composerCaret.get());
  if (!trigger) return;
  const remaining = stripAtTrigger(text, trigger);
  changeDraft(chat, { text: remaining.text });
  selectInComposer(chat, remaining.caret);
}

export function openPicker(chat: OpenChat, kind: PickerKind) {
  keyboard.dismiss();
  openPage(chat, kind);
}

export function openPickerFromAt(chat: OpenChat, kind: PickerKind) {
  stripTrigger(chat);
  openPicker(chat, kind);
}

export function selectAtItem(chat: OpenChat, item: AtMenuItem) {
  if (item.type === 'picker') return openPickerFromAt(chat, item.picker);
  stripTrigger(chat);
  void selectionAsync();
  if (item.type === 'scenario') changeDraft(chat, { scenario: item.scenario });
  else if (item.type === 'connector') toggleConnector(chat, item.source);
  else chooseSkill(chat, item.skill);
}
