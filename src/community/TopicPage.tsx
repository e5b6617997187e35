import { useLocalSearchParams } from 'expo-router';
import { SignedInPage } from '@/auth/SignedInPage';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPage } from '@/ui/pages/ListPage';
import { EmptyNote } from './EmptyNote';
import { PostList } from './posts/PostList';
import { topicPages } from './posts/postQueries';
import { usePostPages } from './posts/usePostPages';
import { useCommunityStrings } from './texts/communityStrings';

export default function CommunityTopicScreen() {
  const { name } = useLocalSearchParams();
  const topic = typeof name === 'string' ? name.trim() : '';
  return (
    <SignedInPage>{({ id }) => <TopicPage key={`${id} ${topic}`} ownerId={id} name={topic} />}</SignedInPage>
  );
}

function TopicPage({ ownerId, name }: { ownerId: string; name: string }) {
  const { emptyTopic, title } = useCommunityStrings();
  const pages = usePostPages(topicPages(ownerId, name), name !== '');
  // A link may name anything: only what somebody has posted about is a topic.
  const isTopic = pages.posts.length > 0;
  return (
    <ListPage plain>
      <ScreenHeader title={isTopic ? `# ${name}` : title} />
      <PostList pages={pages} empty={<EmptyNote text={emptyTopic} />} />
    </ListPage>
  );
}
