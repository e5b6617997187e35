import { type ReactNode, type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';

type CaptureFrameProps = {
  ref?: Ref<View>;
  /** Renders everything at half its size, so that the image needs a quarter of the memory. */
  half: boolean;
  children: ReactNode;
};

type Size = { width: number; height: number };

/** `scale` shrinks a view towards its centre: the translation moves it back to the top left corner. */
const halved = ({ width, height }: Size) => ({
  width,
  height,
  transform: [{ translateX: -width / 4 }, { translateY: -height / 4 }, { scale: 0.5 }],
});

export function CaptureFrame({ ref, half, children }: CaptureFrameProps) {
  const [size, setSize] = useState<Size | null>(null);
  const whole = half ? size : null;
  return (
    <View
      ref={ref}
      collapsable={false}
      style={whole && [styles.outer, { width: whole.width / 2, height: whole.height / 2 }]}
    >
      <View
        testID="picture"
        onLayout={({ nativeEvent }) => {
          if (!half) setSize(nativeEvent.layout);
        }}
        style={whole && halved(whole)}
      >
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  outer: { overflow: 'hidden' },
});
