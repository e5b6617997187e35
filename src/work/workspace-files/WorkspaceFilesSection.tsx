import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Sample } from '@/ui/gallery/Sample';
import { SearchField } from '@/ui/header/SearchField';
import { WorkspaceFiles } from './WorkspaceFiles';

/** For the gallery of components. */
export function WorkspaceFilesSection() {
  const [search, setSearch] = useState('');
  return (
    <Sample title="Workspace files">
      <SearchField value={search} onChangeText={setSearch} placeholder="Search" />
      <View style={styles.page}>
        <WorkspaceFiles search={search} />
      </View>
    </Sample>
  );
}

const styles = StyleSheet.create({ page: { height: 560 } });
