import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { CardFrame } from '../CardFrame';
import { CardRow } from '../CardRow';
import { BuildActivity } from './BuildActivity';
import type { BuildViewProps } from './BuildCard';
import { RetryBuild } from './RetryBuild';

type BuildFrameProps = Pick<BuildViewProps, 'data' | 'job' | 'isLink'> & {
  tile: ReactNode;
  title: string;
  line: string;
  openable: boolean;
  hasArrow: boolean;
  onOpen: () => void;
  children: ReactNode;
};

export function BuildFrame(props: BuildFrameProps) {
  const { data, job, isLink, tile, title, line, openable, hasArrow, onOpen, children } = props;
  const running = job.phase === 'running';
  const hasFailed = job.phase === 'failed';
  const openChat = () => pushPage({ pathname: '/chat/[id]', params: { id: data.conversationId ?? '' } });
  return (
    <CardFrame>
      <View style={styles.row}>
        <Touchable disabled={running || !openable} onPress={isLink ? openChat : onOpen} style={styles.main}>
          <CardRow
            leading={tile}
            title={title}
            // `CardRow` cuts `line` after one line, but gives `facts` up to three, which a finished build may
            // need.
            {...(running ? { line } : { facts: line })}
            busy={running}
            // Undefined draws the arrow.
            trailing={hasArrow && !running ? undefined : false}
          />
        </Touchable>
        {children}
        {hasFailed && !isLink && <RetryBuild />}
      </View>
      <BuildActivity steps={job.steps} live={running} />
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  main: { flex: 1, minWidth: 0 },
});
