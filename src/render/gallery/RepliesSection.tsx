import { View } from 'react-native';
import { Sample } from '@/ui/gallery/Sample';
import ChatMarkdown from '../ChatMarkdown';
import { replySamples } from './replySamples';

export function RepliesSection() {
  return Object.entries(replySamples).map(([title, content]) => (
    <Sample key={title} title={title}>
      <View>
        <ChatMarkdown content={content} selectable />
      </View>
    </Sample>
  ));
}
