import { Sample } from '@/ui/gallery/Sample';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AssistantMark } from '../status/AssistantMark';

/** What a reply shows beside its text, in every state. */
export function StepsSection() {
  const { colors } = useTheme();
  return (
    <Sample title="The assistant" row>
      <AssistantMark color={colors.text} />
    </Sample>
  );
}
