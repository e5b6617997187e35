import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { PanResponder, StyleSheet, View } from 'react-native';
import { ULTRA_COLORS } from '@/composer/controls/ultraColors';
import type { ChatEffort } from '@/conversations/models/modelCatalogue';
import { selectionAsync } from '@/platform/screen/haptics';
import { adjustable } from '@/ui/controls/adjustable';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { createEffortSlide, type EffortChoice, indexOfEffort } from './effortSlide';
import { stopCentre, TRACK_HEIGHT, TRACK_INSET } from './effortStops';

type EffortSliderProps = EffortChoice<ChatEffort> & {
  labels: Readonly<Record<ChatEffort, string>>;
  /** `label` and `hint` are for screen readers: the name of the slider and the meaning of the selected stop. */
  label: string;
  hint?: string;
};

const THUMB = 36;
const DOT = 6;

export function EffortSlider(props: EffortSliderProps) {
  const { values, value, labels, label, hint } = props;
  const { colors, scheme } = useTheme();
  const [shownIndex, setShownIndex] = useState(() => indexOfEffort(props));
  const [width, setWidth] = useState(0);

  const latestProps = useRef<EffortChoice<ChatEffort>>(props);
  useLayoutEffect(() => {
    latestProps.current = props;
  });
  const [{ slide, panHandlers }] = useState(() => {
    const newSlide = createEffortSlide(() => latestProps.current, {
      show: setShownIndex,
      tick: () => void selectionAsync(),
    });
    const responder = PanResponder.create({
      onStartShouldSetPanResponder: newSlide.acceptsTouch,
      onPanResponderGrant: ({ nativeEvent }) => newSlide.press(nativeEvent.locationX),
      onPanResponderMove: (_, { dx }) => newSlide.move(dx),
      onPanResponderRelease: (_, { dx }) => newSlide.release(dx),
      onPanResponderTerminate: newSlide.cancelDrag,
      onPanResponderTerminationRequest: () => true,
    });
    return { slide: newSlide, panHandlers: responder.panHandlers };
  });
  useEffect(() => slide.setChoice({ values, value }), [slide, values, value]);

  const effort = values[shownIndex] ?? value;
  const isUltra = effort === 'ultra';
  const centre = (index: number) => stopCentre(index, values.length, width);
  const { blue, violet, magenta } = ULTRA_COLORS[scheme];

  return (
    <View
      {...panHandlers}
      {...adjustable(slide.step)}
      accessibilityLabel={label}
      accessibilityHint={hint}
      aria-valuemin={1}
      aria-valuemax={values.length}
      aria-valuenow={shownIndex + 1}
      aria-valuetext={labels[effort]}
      onLayout={({ nativeEvent }) => {
        slide.resize(nativeEvent.layout.width);
        setWidth(nativeEvent.layout.width);
      }}
      style={styles.touchArea}
    >
      <View pointerEvents="none" style={[styles.track, { backgroundColor: colors.surfaceAlt }]}>
        {width > 0 && (
          <>
            <View
              style={[
                styles.fill,
                {
                  width: centre(shownIndex) + TRACK_INSET,
                  backgroundColor: isUltra ? undefined : colors.ink,
                },
              ]}
            >
              {isUltra && (
                <LinearGradient
                  colors={[blue, violet, magenta]}
                  start={[0, 0]}
                  end={[1, 0]}
                  style={StyleSheet.absoluteFill}
                />
              )}
            </View>
            {!isUltra &&
              values.map((stop, index) => (
                <View
                  key={stop}
                  style={[
                    styles.dot,
                    {
                      left: centre(index) - DOT / 2,
                      backgroundColor: index <= shownIndex ? colors.bg : colors.menuSecondary,
                    },
                  ]}
                />
              ))}
            <View
              style={[styles.thumb, { left: centre(shownIndex) - THUMB / 2, backgroundColor: colors.bg }]}
            />
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  touchArea: { width: '100%', height: 60, justifyContent: 'center', borderRadius: radius.md },
  track: { height: TRACK_HEIGHT, borderRadius: radius.md, overflow: 'hidden' },
  fill: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: radius.md, overflow: 'hidden' },
  dot: {
    position: 'absolute',
    top: (TRACK_HEIGHT - DOT) / 2,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    opacity: 0.55,
  },
  thumb: {
    position: 'absolute',
    top: (TRACK_HEIGHT - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    borderRadius: 9,
  },
});
