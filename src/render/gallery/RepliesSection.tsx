/*
 * Shows the reply samples twice: joined by blank lines into one growing reply, then each finished
 * and on its own. The keys of `replySamples` serve as titles, so a new entry appears in both
 * places without a change here.
 */
import { View } from 'react-native';
import { Sample } from '@/ui/gallery/Sample';
import { ChatMarkdown } from '../ChatMarkdown';
import { GrowingSample } from './GrowingSample';
import { replySamples } from './replySamples';

export function RepliesSection() {
  return (
    <>
      <Sample title="A reply that is being written">
        <GrowingSample content={Object.values(replySamples).join('\n\n')} />
      </Sample>
      {Object.entries(replySamples).map(([title, content]) => (
        <Sample key={title} title={title}>
          <View>
            <ChatMarkdown content={content} selectable />
          </View>
        </Sample>
      ))}
    </>
  );
}
