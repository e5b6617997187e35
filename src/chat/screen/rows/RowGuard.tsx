import { Component, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { captureException } from '@/platform/system/crashReports';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type GuardProps = { isSaved: boolean; children: ReactNode };
type GuardState = { failed: boolean; wasSaved: boolean };

/** A row that failed while it was streamed gets another chance once it is saved. */
export class RowGuard extends Component<GuardProps, GuardState> {
  static getDerivedStateFromError = () => ({ failed: true });
  static getDerivedStateFromProps = ({ isSaved }: GuardProps, { wasSaved }: GuardState) =>
    isSaved && !wasSaved ? { failed: false, wasSaved: true } : null;
  override state = { failed: false, wasSaved: false };

  override componentDidCatch(error: unknown) {
    captureException(error, { where: 'message row' });
  }

  override render() {
    return this.state.failed ? <BrokenRow /> : this.props.children;
  }
}

const BROKEN = {
  en: 'Message failed to render',
  'zh-CN': '此消息无法显示',
  'zh-TW': '此訊息無法顯示',
};

function BrokenRow() {
  const { colors, font } = useTheme();
  const text = useCopy(BROKEN);
  return (
    <View style={[styles.pill, { backgroundColor: colors.surfaceAlt }]}>
      <Text style={[font.label, { color: colors.textDim }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    maxWidth: '80%',
    paddingHorizontal: space.md,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
  },
});
