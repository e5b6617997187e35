import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { asHref } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { CardFrame } from '../CardFrame';
import { CardRow } from '../CardRow';
import { BuildActivity } from './BuildActivity';
import type { BuildLook } from './BuildCard';
import { RetryBuild } from './RetryBuild';

type BuildFrameProps = Pick<BuildLook, 'data' | 'job' | 'isLink'> & {
  tile: ReactNode;
  title: string;
  line: string;
  openable: boolean;
  /** An arrow says that a press leads on. */
  hasArrow: boolean;
  onOpen: () => void;
  /** Buttons at the end of the row. */
  children: ReactNode;
};

/** What the cards of built apps and files have in common. Elsewhere than in its chat, a card leads there. */
export function BuildFrame(props: BuildFrameProps) {
  const { data, job, isLink, tile, title, line, openable, hasArrow, onOpen, children } = props;
  const running = job.phase === 'running';
  const hasFailed = job.phase === 'failed';
  const openChat = () =>
    router.push(asHref({ pathname: '/chat/[id]', params: { id: data.conversationId ?? '' } }));
  return (
    <CardFrame>
      <View style={styles.row}>
        <Touchable disabled={running || !openable} onPress={isLink ? openChat : onOpen} style={styles.main}>
          <CardRow
            leading={tile}
            title={title}
            // A sentence, or the name of a site, may need a second line.
            {...(running ? { line } : { facts: line })}
            busy={running}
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
