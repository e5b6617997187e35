import { Sample } from '@/ui/gallery/Sample';
import { AppShareCard } from '../AppShareCard';
import BotCard from '../BotCard';
import { CalendarChangeCard } from '../CalendarChangeCard';
import { SkillCard } from '../SkillCard';

const event = {
  id: '1',
  title: 'Dinner with Ben and Cleo at the harbour, where the boats come in',
  start_at: '2026-09-12T18:30:00Z',
  end_at: '2026-09-12T21:00:00Z',
  location: 'Harbour Street 4',
  calendar_color: '#2E7D32',
};

export function SmallCardsSection() {
  return (
    <>
      <Sample title="Apps">
        <AppShareCard
          improvable
          data={{
            id: 'a1000000-0000-4000-8000-000000000001',
            token: 't',
            url: 'https://apps.example.com/budget',
            title: 'Household budget',
          }}
        />
      </Sample>
      <Sample title="An app without a name">
        <AppShareCard data={{ url: '/api/apps/view/x/' }} />
      </Sample>
      <Sample title="Skills">
        <SkillCard
          data={{
            id: '1',
            name: 'Meeting notes',
            description: 'Turns a recording into notes with tasks and owners',
            stars: 12_345,
            added: true,
            files: 1,
          }}
        />
      </Sample>
      <Sample title="Calendar">
        <CalendarChangeCard data={{ event }} />
      </Sample>
      <Sample title="A whole day, changed">
        <CalendarChangeCard
          data={{
            action: 'update',
            event: { id: '2', title: '中秋节', start_at: '2026-09-25', all_day: true },
          }}
        />
      </Sample>
      <Sample title="Retired assistants: there, gone">
        <BotCard data={{ kind: 'bot', id: 'scout' }} />
      </Sample>
      <Sample title="Gone">
        <BotCard data={{ kind: 'bot', id: 'gone' }} />
      </Sample>
    </>
  );
}
