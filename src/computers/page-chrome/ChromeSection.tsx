/*
 * Shows the parts around a remote picture in the gallery with fixed texts and handlers that do
 * nothing, so no computer or connection is needed. The samples are grouped into the header, the
 * controls that float over the picture, and the panels that replace it. Floating parts are placed
 * in stages of fixed height that stand in for the picture.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createStore } from '@/lib/store';
import { Sample } from '@/ui/gallery/Sample';
import { ComputerDock, DockButton, DockPill, KeyboardFab } from './ComputerDock';
import { ComputerFloatingBack } from './ComputerFloatingBack';
import { ComputerPageHeader } from './ComputerPageHeader';
import { useComputerPageColor } from './pageLook';
import { ComputerStatePanel, ReconnectPill, StateIcon, TopNote, ViewOnlyHint } from './StatePanels';
import { TypingEcho } from './TypingField';

const nothing = () => {};
/**
 * `as const` keeps `kind` a literal type; as a plain string it wouldn't fit `ComputerPageAction`.
 */
const takeOver = { kind: 'takeOver', disabled: false, onPress: nothing } as const;
/**
 * `kind` must come after the spread, because the later value wins: the result keeps the handler
 * and `disabled` of `takeOver` but is a "done" action with an open keyboard.
 */
const done = {
  ...takeOver,
  kind: 'done',
  keyboard: { open: true, disabled: false, onPress: nothing },
} as const;

function Stage({ children }: { children: ReactNode }) {
  return <View style={[styles.stage, { backgroundColor: useComputerPageColor() }]}>{children}</View>;
}

/** The gallery's samples of what surrounds a remote picture. */
export function ChromeSection() {
  // The initialiser function runs only on the first render, so the store stays the same one and
  // the effect below doesn't run again on later renders.
  const [typed] = useState(() => createStore(''));
  // The text is set after mounting, so the echo first gets an empty store and then a change. It is
  // long and mixes scripts to show how an overfull line looks.
  useEffect(() => typed.set('A text that is longer than the line on which it stands 你好'), [typed]);
  return (
    <>
      <Sample title="Header">
        <ComputerPageHeader title="MacBook" status={null} action={null} />
        <ComputerPageHeader
          title="The computer with the very long name in the study"
          status={{ tone: 'working', label: 'AI is working' }}
          host="harbour.example.com"
          action={takeOver}
        />
      </Sample>
      <Sample title="Over the picture">
        <Stage>
          <ComputerFloatingBack
            onBack={nothing}
            status={{ tone: 'live', label: 'You are in control' }}
            action={done}
          />
          <TopNote top={70} text="The assistant waits for the code from your phone." />
          <TypingEcho text={typed} lifted />
          <ComputerDock keyboard={<KeyboardFab onPress={nothing} />} />
        </Stage>
        <Stage>
          <ReconnectPill label="Reconnecting…" onRetry={nothing} />
          <ViewOnlyHint top={70} />
          <ComputerDock stacked keyboard={<KeyboardFab disabled onPress={nothing} />}>
            <DockPill
              tone="attention"
              label="Your help is needed"
              actionLabel="I’m done"
              onAction={nothing}
            />
            <DockButton label="Done" onPress={nothing} />
          </ComputerDock>
        </Stage>
      </Sample>
      <Sample title="Instead of the picture">
        <Stage>
          <ComputerStatePanel
            icon={<StateIcon name="desktop-outline" />}
            title="Computer offline"
            body="Open QEL AI on this computer and connect it to the internet."
            onRetry={nothing}
          />
        </Stage>
        <Stage>
          <ComputerStatePanel spinner body="Connecting…" />
        </Stage>
      </Sample>
    </>
  );
}

/**
 * The dock and the floating header are positioned absolutely and add no height of their own, so
 * the stage needs a fixed one. Whatever sticks out is clipped instead of covering the next sample.
 */
const styles = StyleSheet.create({ stage: { height: 280, marginBottom: 12, overflow: 'hidden' } });
