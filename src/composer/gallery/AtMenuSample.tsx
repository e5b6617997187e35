import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type AtMenuItem, buildAtMenu, type PickerKind } from '@/composer/at-menu/atMenu';
import { stripAtTrigger } from '@/composer/at-menu/atTrigger';
import { ComposerAtMenu } from '@/composer/at-menu/ComposerAtMenu';
import { recordRecentConnector, recordRecentSkill } from '@/composer/at-menu/recentPicks';
import type { Scenario } from '@/composer/at-menu/scenarioModes';
import { useAtMenu } from '@/composer/at-menu/useAtMenu';
import { useAtMenuKeys } from '@/composer/at-menu/useAtMenuKeys';
import { ComposerTextInput } from '@/composer/input/ComposerTextInput';
import { useUiLanguage } from '@/i18n/translation';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Sample } from '@/ui/gallery/Sample';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const nothing = () => {};
const ANYONE = 'gallery';

export function AtMenuSample({ onOpenPicker }: { onOpenPicker: (kind: PickerKind) => void }) {
  const { colors } = useTheme();
  const layout = createChatLayoutStyles(colors);
  const [text, setText] = useState('');
  const [caret, setCaret] = useState<number | null>(null);
  const [scenario, setScenario] = useState<Scenario | null>(null);
  const [connectors, setConnectors] = useState<readonly string[]>([]);
  const [skill, setSkill] = useState('');
  const [sent, setSent] = useState('');
  const open = useAtMenu({
    text,
    caret,
    selectedScenario: scenario,
    selectedConnectorIds: connectors,
    selectedSkillId: skill,
  });

  const removeTrigger = () => {
    const stripped = stripAtTrigger(text, open?.trigger ?? null);
    setText(stripped.text);
    setCaret(stripped.caret);
  };
  const select = (item: AtMenuItem) => {
    removeTrigger();
    if (item.type === 'picker') onOpenPicker(item.picker);
    else if (item.type === 'scenario') setScenario(item.scenario);
    else if (item.type === 'skill') {
      setSkill(item.skill.id);
      recordRecentSkill(ANYONE, item.skill);
    } else {
      const { id } = item.source;
      setConnectors((current) =>
        current.includes(id) ? current.filter((other) => other !== id) : [...current, id],
      );
      recordRecentConnector(ANYONE, id);
    }
  };
  const { activeKey, onKeyPress } = useAtMenuKeys(open, select);

  return (
    <Sample title="Type @ in the message">
      {open && (
        <ComposerAtMenu
          menu={open.menu}
          maxHeight={252}
          activeKey={activeKey}
          onSelect={select}
          onOpenPicker={(kind) => {
            removeTrigger();
            onOpenPicker(kind);
          }}
        />
      )}
      <View style={[layout.assistantComposerCard, styles.input]}>
        <ComposerTextInput
          value={text}
          onChangeText={(typed) => {
            setText(typed);
            setCaret((last) => (last === null ? last : Math.max(0, last + typed.length - text.length)));
          }}
          onSelectionChange={({ nativeEvent }) => setCaret(nativeEvent.selection.start)}
          onKeyPress={onKeyPress}
          onSubmit={() => setSent(text)}
          placeholder="Message"
          placeholderTextColor={colors.textFaint}
          style={layout.assistantInput}
        />
      </View>
      <Text style={{ color: colors.textDim }}>
        {[scenario, ...connectors, skill, sent && `sent: ${sent}`].filter(Boolean).join(', ')}
      </Text>
    </Sample>
  );
}

export function AtMenuStates() {
  const language = useUiLanguage();
  const states = [
    buildAtMenu({ query: 'zzz', language, cn: false }),
    buildAtMenu({ query: '', language, cn: false, loadingSources: true, selectedScenario: 'video' }),
  ];
  return (
    <Sample title="No matches; loading and empty">
      {states.map((menu) => (
        <ComposerAtMenu key={menu.items.length} menu={menu} onSelect={nothing} onOpenPicker={nothing} />
      ))}
    </Sample>
  );
}

const styles = StyleSheet.create({ input: { padding: 8 } });
