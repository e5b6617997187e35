/*
 * Shows the posts of one community topic, named by the route's `name` parameter. The page is keyed
 * by account and topic, so a change of either starts it anew rather than carrying state over.
 */
import { useLocalSearchParams } from 'expo-router';
import { SignedInPage } from '@/auth/SignedInPage';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { ListPage } from '@/ui/pages/ListPage';
import { PostList } from './posts/PostList';
import { topicPages } from './posts/postQueries';
import { usePostPages } from './posts/usePostPages';
import { useCommunityStrings } from './texts/communityStrings';

export default function CommunityTopicScreen() {
  const { name } = useLocalSearchParams();
  // A repeated parameter arrives as an array and counts as no topic. For an empty topic
  // `usePostPages` gets false as its second argument.
  const topic = typeof name === 'string' ? name.trim() : '';
  return (
    <SignedInPage>{({ id }) => <TopicPage key={`${id} ${topic}`} ownerId={id} name={topic} />}</SignedInPage>
  );
}

function TopicPage({ ownerId, name }: { ownerId: string; name: string }) {
  const { emptyTopic } = useCommunityStrings();
  const pages = usePostPages(topicPages(ownerId, name), name !== '');
  return (
    <ListPage plain>
      <ScreenHeader title={`# ${name}`} />
      <PostList pages={pages} empty={<EmptyNote text={emptyTopic} />} />
    </ListPage>
  );
}
