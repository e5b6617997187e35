import { StatusBar } from 'expo-status-bar';
import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressArea } from '@/ui/controls/PressArea';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useNativeDriver } from '@/ui/motion';
import type { PosterAction } from '../buttons/PosterButton';
import { ShowcaseCarousel } from '../showcase/ShowcaseCarousel';
import { PAGE_COLOR } from '../showcase/showcaseAnswer';
import { useShowcase, useShowcaseLoaded } from '../showcase/showcaseStore';
import { noteShownSlide, noteUpdateScreen, posterContained } from '../showcase/shownPoster';
import { VerticalFade } from '../showcase/VerticalFade';
import { PosterPanel, type PosterPanelProps } from './PosterPanel';

/** Built-in slides are shown if the stored ones can't be read within this time. */
const SLIDES_WAIT_MS = 700;
const FADE_OUT_MS = 150;
const FADE_HEIGHT = 150;
/** The fade overlaps the panel by one point, because the panel's measured height may be half a point off. */
const FADE_OVERLAP = 1;
const DOTS_ABOVE_PANEL = 14;

export type UpdateScreenProps = PosterPanelProps & {
  close?: PosterAction;
  /** The app is about to restart: only the slide stays. */
  isFadingOut?: boolean;
};

/** A full-screen page about an update: a panel with texts and buttons in front of a slideshow. */
export function UpdateScreen({ close, isFadingOut = false, ...panel }: UpdateScreenProps) {
  const { width, height } = useWindowDimensions();
  const { top, right } = useSafeAreaInsets();
  const slides = useShowcase();
  const hasSlides = useSlidesReady();
  const [color, setColor] = useState(PAGE_COLOR);
  const [panelHeight, setPanelHeight] = useState(0);
  const opacity = useFadeOut(isFadingOut);

  useEffect(() => {
    const release = noteUpdateScreen();
    return () => {
      noteShownSlide(null);
      release();
    };
  }, []);

  return (
    <View accessibilityViewIsModal style={[StyleSheet.absoluteFill, { backgroundColor: color }]}>
      <StatusBar style="light" animated />
      {hasSlides && (
        <ShowcaseCarousel
          slides={slides}
          contained={posterContained(width, height)}
          onSlide={(slide) => {
            setColor(slide.bg);
            noteShownSlide(slide);
          }}
          dotsBottom={panelHeight + DOTS_ABOVE_PANEL}
          dotsOpacity={opacity}
        >
          <Animated.View style={[styles.fade, { bottom: panelHeight - FADE_OVERLAP, opacity }]}>
            <VerticalFade style={StyleSheet.absoluteFill} rgb="0,0,0" alpha={0.9} strongEdge="bottom" />
          </Animated.View>
        </ShowcaseCarousel>
      )}
      <Animated.View
        onLayout={({ nativeEvent }) => setPanelHeight(nativeEvent.layout.height)}
        style={[styles.panel, { opacity }]}
      >
        <PosterPanel {...panel} />
      </Animated.View>
      {close && (
        <PressArea
          accessibilityRole="button"
          accessibilityLabel={close.label}
          disabled={!close.onPress}
          onPress={close.onPress}
          style={({ pressed }) => [
            styles.close,
            { top: top + 10, right: Math.max(right, 12) },
            pressed && styles.pressed,
          ]}
        >
          <Ionicons name="close" size={22} color="#fff" />
        </PressArea>
      )}
    </View>
  );
}

function useSlidesReady(): boolean {
  const isLoaded = useShowcaseLoaded();
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setHasWaited(true), SLIDES_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLoaded || hasWaited;
}

function useFadeOut(isFadingOut: boolean) {
  const opacity = useRef(new Animated.Value(isFadingOut ? 0 : 1)).current;
  useEffect(() => {
    const fade = Animated.timing(opacity, {
      toValue: isFadingOut ? 0 : 1,
      duration: FADE_OUT_MS,
      useNativeDriver,
    });
    fade.start();
    return () => fade.stop();
  }, [opacity, isFadingOut]);
  return opacity;
}

const styles = StyleSheet.create({
  panel: { position: 'absolute', left: 0, right: 0, bottom: 0, backgroundColor: 'rgba(0,0,0,0.9)' },
  fade: { position: 'absolute', left: 0, right: 0, height: FADE_HEIGHT, pointerEvents: 'none' },
  close: {
    position: 'absolute',
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  pressed: { opacity: 0.75 },
});
