import { featureUses, findCircle, importFaults, neighbourUses } from './importOrder';

test.each([
  ['downwards', 'chat/ChatScreen.tsx', "import { api } from '@/api/api';", 0],
  ['upwards', 'api/api.ts', "import { openChat } from '@/chat/openChat';", 1],
  ['upwards, types only', 'api/api.ts', "import type { ChatRow } from '@/chat/rows';", 0],
  [
    'a leaf from below',
    'api/request/request.ts',
    "import { noteApiStart } from '@/update/calm/apiActivity';",
    0,
  ],
  ['a leaf reaching into api', 'update/calm/apiActivity.ts', "import { api } from '@/api/api';", 1],
  ['relative and upwards', 'ui/text/Text.tsx', "import { x } from '../../shell/x';", 1],
  ['a device library in a screen', 'chat/Send.tsx', "import * as Clipboard from 'expo-clipboard';", 1],
  ['platform text in a screen', 'chat/Send.tsx', "import { Text, View } from 'react-native';", 1],
  ['a frozen text in a view', 'chat/Send.tsx', "import { t } from '@/i18n/translation';", 1],
  ['over several lines', 'chat/Send.tsx', "import {\n  AppState,\n  View,\n} from 'react-native';", 1],
])('%s', (_, path, source, count) => {
  expect(importFaults(path, source)).toHaveLength(count);
});

test('features may use each other, but not in a circle', () => {
  const uses = (path: string, from: string) => featureUses(path, `import { x } from '@/${from}';`);
  const straight = [...uses('chat/A.tsx', 'composer/B'), ...uses('composer/B.tsx', 'skills/C')];
  expect(findCircle(straight)).toBeNull();
  const back = uses('skills/C.tsx', 'chat/A');
  expect(findCircle([...straight, ...back])).toHaveLength(3);
  for (const served of [
    'chat/requests/chatRoutes',
    'composer/attachments/pickers',
    'composer/drafts/composerDrafts',
  ])
    expect(findCircle([...straight, ...uses('skills/C.tsx', served)])).toBeNull();
});

test.each([
  [
    'two folders',
    [
      ['ui/text/Text.tsx', '@/ui/theme/theme'],
      ['ui/theme/theme.ts', '../text/fonts'],
    ],
    2,
  ],
  [
    'folders inside a folder',
    [
      ['ui/a/b/x.ts', '../c/y'],
      ['ui/a/c/y.ts', '../b/z'],
    ],
    2,
  ],
  [
    'over a loose file',
    [
      ['ui/text/Text.tsx', '../kit'],
      ['ui/kit.ts', './text/fonts'],
    ],
    2,
  ],
  [
    'a loose file on top',
    [
      ['ui/text/Text.tsx', '../theme/theme'],
      ['ui/kit.ts', './text/fonts'],
    ],
    0,
  ],
  [
    'two rooms',
    [
      ['ui/text/Text.tsx', '@/lib/store'],
      ['lib/store.ts', '@/ui/text/fonts'],
    ],
    0,
  ],
  [
    'a test',
    [
      ['ui/text/Text.tsx', '../theme/theme'],
      ['ui/theme/theme.test.ts', '../text/Text'],
    ],
    0,
  ],
])('a circle inside a room: %s', (_, imports, length) => {
  const uses = imports.flatMap(([path = '', from]) => neighbourUses(path, `import { x } from '${from}';`));
  expect(findCircle(uses) ?? []).toHaveLength(length);
});
