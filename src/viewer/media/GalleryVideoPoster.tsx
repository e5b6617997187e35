import { StyleSheet, View } from 'react-native';
import { videoPosterUrl } from '@/files/video/videoAddresses';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';

export function GalleryVideoPoster({ uri }: { uri: string }) {
  const poster = videoPosterUrl(uri);
  return (
    <View style={styles.page}>
      {poster && <RetryingImage uri={poster} resizeMode="contain" containerStyle={StyleSheet.absoluteFill} />}
      <View style={styles.disc}>
        <Ionicons name="play" size={28} color="#fff" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  disc: {
    width: 56,
    height: 56,
    // A triangle looks centred only if it is a little to the right.
    paddingLeft: 3,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
});
