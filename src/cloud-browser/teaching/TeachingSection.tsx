/*
 * Shows the teaching components in the gallery. Starting always fails here, which brings up the
 * form's error line, and recordings that are over aren't polled.
 */
import { Sample } from '@/ui/gallery/Sample';
import { TeachGoalForm } from './TeachGoalForm';
import { TeachRecordingCard } from './TeachRecordingCard';

export const TeachingSection = () => (
  <>
    <Sample title="Goal">
      <TeachGoalForm onStart={() => Promise.reject(new Error('Nothing starts here'))} />
    </Sample>
    <Sample title="Sessions that are over">
      {['completed', 'cancelled', 'failed'].map((status) => (
        <TeachRecordingCard key={status} recording={{ status }} />
      ))}
    </Sample>
  </>
);
