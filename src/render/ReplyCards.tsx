import { AppShareCard } from './cards/AppShareCard';
import BotCard from './cards/BotCard';
import { BuildCard } from './cards/builds/BuildCard';
import { CalendarChangeCard } from './cards/CalendarChangeCard';
import { SkillCard } from './cards/SkillCard';
import type { ReplyCardLists } from './replyCards';

type ReplyCardsProps = { cards: ReplyCardLists; conversationId: string; messageId: string };

/** The cards that follow a message text. */
export const ReplyCards = ({ cards, conversationId, messageId }: ReplyCardsProps) => (
  <>
    {cards.apps.map((app) => (
      <AppShareCard key={app.token || app.url} data={app} improvable conversationId={conversationId} />
    ))}
    {cards.skills.map((skill) => (
      <SkillCard key={skill.id} data={skill} />
    ))}
    {cards.bots.map((bot) => (
      <BotCard key={`${bot.kind} ${bot.id}`} data={bot} />
    ))}
    {cards.builds.map((build) => (
      <BuildCard key={build.jobId} data={build} messageId={messageId} conversationId={conversationId} />
    ))}
    {cards.calendars.map((change) => (
      <CalendarChangeCard key={`${change.action} ${change.event.id}`} data={change} />
    ))}
  </>
);
