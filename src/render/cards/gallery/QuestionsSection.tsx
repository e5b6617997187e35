import { useState } from 'react';
import { Sample } from '@/ui/gallery/Sample';
import { AskAnsweredRow } from '../questions/AskAnsweredRow';
import { AskQuestionCard } from '../questions/AskQuestionCard';
import { AskQuestionForm } from '../questions/AskQuestionForm';
import type { AskItem, AskQuestion } from '../questions/askRecords';

const WAY: AskItem = {
  question: 'Which way shall we go?',
  options: ['By boat', 'By train', 'On foot, along the coast path with the long stairs'],
  multiple: false,
};
const SIGHTS: AskItem = {
  question: 'What do you want to see on the way?',
  options: ['The harbour', 'The old lighthouse', 'Gardens', 'Museums'],
  multiple: true,
};
const FOOD: AskItem = { question: '想吃什么？', options: ['海鲜', '面条', '素食'], multiple: false };

const ONE: AskQuestion = { id: 'one', ...WAY };
const THREE: AskQuestion = { id: 'three', ...WAY, questions: [WAY, SIGHTS, FOOD] };

const wait = () => new Promise<boolean>((resolve) => setTimeout(resolve, 1200, true));

export function QuestionsSection() {
  const [answer, setAnswer] = useState<string | null>(null);
  const send = async (text: string) => {
    await wait();
    setAnswer(text);
    return true;
  };
  return (
    <>
      <Sample title="Three questions">
        <AskQuestionForm ask={THREE} onDraftChange={() => {}} onSend={send} />
      </Sample>
      <Sample title="One question">
        <AskQuestionForm ask={ONE} onDraftChange={() => {}} onSend={send} />
      </Sample>
      <Sample title="Waiting, and answered">
        <AskAnsweredRow ask={THREE} answer={answer} />
        <AskAnsweredRow ask={ONE} answer="By boat" />
      </Sample>
      <Sample title="Compact">
        <AskQuestionCard ask={ONE} answer={null} onPick={send} onOther={() => {}} />
        <AskQuestionCard ask={{ id: 'more', ...SIGHTS }} answer={null} onPick={send} onOther={() => {}} />
        <AskQuestionCard ask={ONE} answer="By boat" onPick={send} onOther={() => {}} />
      </Sample>
    </>
  );
}
