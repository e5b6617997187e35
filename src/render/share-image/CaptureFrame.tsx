import { type ReactNode, type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';

type CaptureFrameProps = {
  ref?: Ref<View>;
  /** Renders everything at half its size, so that the image needs a quarter of the memory. */
  isHalved: boolean;
  children: ReactNode;
};

type Size = { width: number; height: number };

/** `scale` shrinks a view towards its centre: the translation moves it back to the top left corner. */
const halfSizeStyle = ({ width, height }: Size) => ({
  width,
  height,
  transform: [{ translateX: -width / 4 }, { translateY: -height / 4 }, { scale: 0.5 }],
});

export function CaptureFrame({ ref, isHalved, children }: CaptureFrameProps) {
  const [size, setSize] = useState<Size | null>(null);
  const fullSize = isHalved ? size : null;
  return (
    <View
      ref={ref}
      collapsable={false}
      style={fullSize && [styles.outer, { width: fullSize.width / 2, height: fullSize.height / 2 }]}
    >
      <View
        testID="picture"
        onLayout={({ nativeEvent }) => {
          if (!isHalved) setSize(nativeEvent.layout);
        }}
        style={fullSize && halfSizeStyle(fullSize)}
      >
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  outer: { overflow: 'hidden' },
});
