import { useLocalSearchParams } from 'expo-router';
import { ChatScreen } from '@/chat/ChatScreen';

export default function Page() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ChatScreen key={id} forcedId={id} />;
}
