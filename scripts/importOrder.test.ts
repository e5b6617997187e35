import { featureCircle, featureUses, importFaults } from './importOrder';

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
  expect(featureCircle(straight)).toBeNull();
  const back = uses('skills/C.tsx', 'chat/A');
  expect(featureCircle([...straight, ...back])).toHaveLength(3);
  for (const served of [
    'chat/requests/chatRoutes',
    'composer/attachments/pickers',
    'composer/drafts/composerDrafts',
  ])
    expect(featureCircle([...straight, ...uses('skills/C.tsx', served)])).toBeNull();
});
