/*
 * Checks that a chosen language reaches the screen at once. Pressing the greeting calls the
 * provider's `setLanguage`; afterwards both the `useCopy` text and a memoized row must have
 * changed.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { memo } from 'react';
import { Text } from 'react-native';
import { inlineCopy } from './inlineCopy';
import { LanguageProvider, useLanguage } from './LanguageProvider';
import { i18n, type Translate, useTranslation } from './translation';
import { useCopy } from './useCopy';

const COPY = inlineCopy({ en: { hello: 'Hello' }, 'zh-CN': { hello: '你好' }, 'zh-TW': { hello: '哈囉' } });

const account = {
  userId: () => null,
  hasAccessToken: () => false,
  getPreferences: async () => ({}),
  updatePreferences: async () => ({}),
};

/**
 * `t` is the only prop, so `memo` skips this row unless `t` is a new function after the change.
 * The row prints `i18n.language` to show in which language it was last drawn.
 */
const Row = memo(({ t }: { t: Translate }) => <Text>{`${i18n.language} ${t('common.ok') && 'row'}`}</Text>);

function Greeting() {
  const { t } = useTranslation();
  const { setLanguage } = useLanguage();
  return (
    <>
      <Text onPress={() => setLanguage('zh-TW')}>{useCopy(COPY).hello}</Text>
      <Row t={t} />
    </>
  );
}

test('a new language shows at once, also in memoized rows', () => {
  render(
    <LanguageProvider account={account}>
      <Greeting />
    </LanguageProvider>,
  );
  fireEvent.press(screen.getByText('Hello'));

  expect(screen.getByText('哈囉')).toBeTruthy();
  expect(screen.getByText('zh-TW row')).toBeTruthy();
});
