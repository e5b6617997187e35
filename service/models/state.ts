import { ANNA } from '../account/seededAccounts';

export type ModelKey = {
  id: string;
  accountId: string;
  name: string;
  provider: string;
  hint: string;
  models: string[];
};

type ModelsState = { keys: ModelKey[] };

export const seedModels = (): ModelsState => ({
  keys: [
    {
      id: 'k1',
      accountId: ANNA,
      name: 'Work',
      provider: 'openrouter',
      hint: 'x7Qe',
      models: ['mistral-large-4', 'qwen-5-max:free'],
    },
    { id: 'k2', accountId: ANNA, name: 'Work', provider: 'custom', hint: 'p04a', models: ['home-llama'] },
  ],
});
