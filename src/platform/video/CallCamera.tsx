import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { FRAME_QUALITY, FRAME_SIDE, pictureSizeOf } from '@/platform/pictures/pictureSizes';
import { readBase64, removeFile } from '../files/fileSystem';
import { openPicture } from '../pictures/imageManipulation';
import type { CallCameraProps } from './callCameraTypes';

const PHOTO_QUALITY = 0.6;

async function smallJpeg(uri: string): Promise<string> {
  const picture = await openPicture(uri);
  try {
    const scale = FRAME_SIDE / Math.max(picture.width, picture.height);
    if (scale < 1) await picture.resize({ width: Math.round(picture.width * scale) });
    const resizedUri = await picture.save('jpeg', FRAME_QUALITY);
    return await readBase64(resizedUri).finally(() => removeFile(resizedUri).catch(() => {}));
  } finally {
    picture.release();
  }
}

export function CallCamera({ ref, facing, onReady, onFailed }: CallCameraProps) {
  const camera = useRef<CameraView>(null);
  const [size, setSize] = useState<string>();
  useImperativeHandle(ref, () => ({
    async frame() {
      const photo = await camera.current?.takePictureAsync({
        quality: PHOTO_QUALITY,
        exif: false,
        shutterSound: false,
      });
      if (!photo) return null;
      return smallJpeg(photo.uri).finally(() => removeFile(photo.uri).catch(() => {}));
    },
  }));
  const chooseSize = () =>
    camera.current?.getAvailablePictureSizesAsync().then(
      (availableSizes) => setSize((chosen) => chosen ?? pictureSizeOf(availableSizes)),
      () => {},
    );
  return (
    <CameraView
      ref={camera}
      facing={facing}
      mute
      animateShutter={false}
      pictureSize={size}
      onCameraReady={() => {
        if (!size) void chooseSize();
        onReady();
      }}
      onMountError={onFailed}
      style={StyleSheet.absoluteFill}
    />
  );
}
