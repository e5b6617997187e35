import { useEffect, useRef, useState } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { isArchiveAncestor } from './archiveListing';

/** The open folder. Going back up, the list is scrolled as the user left it. */
export function useFolderScroll() {
  const list = useRef<FlatList>(null);
  const offsets = useRef(new Map<string, number>());
  const [path, setPath] = useState('');
  const isChangingFolder = useRef(false);

  const goTo = (next: string) => {
    if (!isArchiveAncestor(next, path)) offsets.current.delete(next);
    isChangingFolder.current = true;
    setPath(next);
  };

  useEffect(() => {
    // The list has to render the new folder before it can scroll.
    const frame = requestAnimationFrame(() => {
      list.current?.scrollToOffset({ offset: offsets.current.get(path) ?? 0, animated: false });
      isChangingFolder.current = false;
    });
    return () => cancelAnimationFrame(frame);
  }, [path]);

  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (!isChangingFolder.current) offsets.current.set(path, nativeEvent.contentOffset.y);
  };
  return { path, goTo, list, handleScroll };
}
