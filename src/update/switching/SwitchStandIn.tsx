/*
 * Draws the look stored in `switchCover` over everything and reports through `coverDrawn` once it
 * is visible, which `settleBeforeReload` waits for before it goes on.
 */
import { Image } from 'expo-image';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { gate } from '../gate/gateState';
import { useDisabledBackButton } from '../poster/useDisabledBackButton';
import { coverDrawn } from './settleBeforeReload';

/** Covers the screens, and looks like the picture that Android shows during the restart. */
export function SwitchStandIn() {
  const look = gate.use(({ switchCover }) => switchCover);
  return look && <Cover {...look} />;
}

function Cover({ color, image, fit }: ReloadLook) {
  useDisabledBackButton();
  // Without a picture no load event comes, so the mounted color counts as drawn. A picture that
  // fails to load reports as well.
  useEffect(() => {
    if (!image) coverDrawn();
  }, [image]);
  return (
    <View accessibilityViewIsModal style={[StyleSheet.absoluteFill, { backgroundColor: color }]}>
      {image && (
        <Image
          source={image}
          contentFit={fit}
          transition={0}
          onLoad={coverDrawn}
          onError={coverDrawn}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}
