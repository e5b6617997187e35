import type { StyleProp, ViewStyle } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { selectionAsync } from '@/platform/screen/haptics';
import { actionSlop } from '@/ui/chatLayoutStyles';
import { Touchable } from '@/ui/controls/Touchable';
import { useToast } from '@/ui/notices/useToast';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ReplyIcon } from './ReplyIcon';
import { type RatedReply, type Rating, rateReply, useReplyRating } from './replyRatings';

const COPY = {
  en: { up: 'Good response', down: 'Bad response', failed: 'Could not send, try again' },
  'zh-CN': { up: '回答得好', down: '回答得不好', failed: '发送失败，请重试' },
  'zh-TW': { up: '回答得好', down: '回答得不好', failed: '傳送失敗，請重試' },
};
const RATINGS: readonly Rating[] = ['up', 'down'];

type MessageFeedbackProps = RatedReply & {
  buttonStyle?: StyleProp<ViewStyle>;
  pressedStyle?: StyleProp<ViewStyle>;
};

export function MessageFeedback(props: MessageFeedbackProps) {
  const { conversationId, messageId } = props;
  return conversationId && conversationId !== 'new' && messageId ? <Thumbs {...props} /> : null;
}

function Thumbs({ buttonStyle, pressedStyle, ...reply }: MessageFeedbackProps) {
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const toast = useToast();
  const rating = useReplyRating(reply);

  const press = async (pressed: Rating) => {
    void selectionAsync();
    if (!(await rateReply(reply, pressed))) toast.error(copy.failed);
  };
  return RATINGS.map((thumb) => {
    const isGiven = rating === thumb;
    return (
      <Touchable
        key={thumb}
        hitSlop={actionSlop}
        accessibilityLabel={copy[thumb]}
        accessibilityState={{ selected: isGiven }}
        onPress={() => press(thumb)}
        style={({ pressed }) => [buttonStyle, pressed && pressedStyle]}
      >
        <ReplyIcon name={thumb} filled={isGiven} color={isGiven ? colors.text : colors.textDim} />
      </Touchable>
    );
  });
}
