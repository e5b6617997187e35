import type { Scenario } from '@/composer/at-menu/scenarioModes';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { connectorName, skillName } from '@/i18n/catalogNames';
import type { UiLanguage } from '@/i18n/languages';
import { memoize } from '@/lib/memoize';
import { id, list, record, text } from '@/lib/readers';
import type { Brand } from '@/ui/icons/ConnectorBrand';

export type MessageChip =
  | { readonly kind: 'scenario'; readonly scenario: Scenario }
  | { readonly kind: 'skill'; readonly id?: string; readonly name: string; readonly icon?: string | null }
  | { readonly kind: 'connector'; readonly id?: string; readonly name: string; readonly brand: Brand };

/** Skills and connectors come from the server with one name per language. */
const names = { name_zh: text, name_tw: text, name_en: text };
const readSkill = record({ id }, { ...names, icon: text });
const readConnectors = list(
  record({ id }, { ...names, color: text, mono: text, logo: record({}, { vb: text, body: text }) }),
);

const badges = memoize((row: ChatRow) => ({
  skill: readSkill(row.skill),
  connectors: readConnectors(row.mentions) ?? [],
}));

const readBots = list(record({ id }, { name: text }));

export function mentionedBots({ metadata, mention_bots }: ChatRow): { id: string; name: string }[] {
  const bots = metadata?.mention_bots ?? mention_bots ?? [];
  return bots.every((bot) => typeof bot === 'string')
    ? bots.map((bot) => ({ id: bot, name: '' }))
    : (readBots(bots) ?? []).map((bot) => ({ id: bot.id, name: bot.name ?? '' }));
}

export function chipsOf(row: ChatRow, language: UiLanguage): MessageChip[] {
  const { skill, connectors } = badges(row);
  return [
    ...(row.scenario ? [{ kind: 'scenario' as const, scenario: row.scenario }] : []),
    ...(skill
      ? [{ kind: 'skill' as const, id: skill.id, name: skillName(skill, language), icon: skill.icon }]
      : []),
    ...connectors.map(({ id: connector, color, mono, logo, ...localizedNames }) => ({
      kind: 'connector' as const,
      id: connector,
      name: connectorName(localizedNames, language),
      brand: { color: color ?? undefined, mono: mono ?? undefined, logo },
    })),
  ];
}
