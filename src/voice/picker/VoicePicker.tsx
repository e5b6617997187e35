import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { requestAiDataConsent } from '@/api/request/gates/gateRequesters';
import { useAuth } from '@/auth/AuthProvider';
import { useCopy } from '@/i18n/useCopy';
import { selectionAsync } from '@/platform/screen/haptics';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useLargeTextLayout } from '@/ui/theme/useFontFactor';
import { VoiceCloneSheet } from '../cloning/VoiceCloneSheet';
import type { VoiceCallClone, VoiceCallVoices } from '../voices/voiceList';
import { CloneTile } from './CloneTile';
import { addClone } from './cloneChanges';
import { PICKER_COPY, type PickerCopy } from './pickerCopy';
import { useCloneMenu } from './useCloneMenu';
import { type PickerSurface, VoiceCard } from './VoiceCard';
import { createVoiceSamples } from './voiceSamples';
import { voiceSections } from './voiceSections';

type VoicePickerProps = {
  data: VoiceCallVoices;
  /** The id of the chosen voice. */
  value: string;
  surface?: PickerSurface;
  /** `isSaved`: the server has already selected this voice. */
  onChange: (voice: string, isSaved: boolean) => void;
  onNotice: (text: string, kind: 'error' | 'info') => void;
  autoPlay?: boolean;
};

const cloneSubtitle = ({ status }: VoiceCallClone, copy: PickerCopy) =>
  ({ training: copy.cloning, failed: copy.failed, ready: copy.cloned })[status];

export function VoicePicker(props: VoicePickerProps) {
  const { data, value, surface = 'page', onChange, onNotice, autoPlay = false } = props;
  const copy = useCopy(PICKER_COPY);
  const userId = useAuth().user?.id ?? '';
  const [samples] = useState(createVoiceSamples);
  const sample = samples.state.use();
  const [isCloning, setCloning] = useState(false);
  const isMounted = useRef(true);
  const menu = useCloneMenu({
    onRemove: ({ id }) => samples.state.get()?.key === id && samples.stopSample(),
    onFailure: (text) => onNotice(text, 'error'),
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: only once, when the picker opens
  useEffect(() => {
    isMounted.current = true;
    if (autoPlay && value) void samples.playSample(value);
    return () => {
      isMounted.current = false;
      samples.stopSample();
    };
  }, []);

  function choose(voice: string) {
    if (sample?.key === voice && sample.status !== 'error') return samples.stopSample();
    if (voice !== value) {
      void selectionAsync();
      onChange(voice, false);
    }
    void samples.playSample(voice);
  }

  async function startCloning() {
    if (voiceCallInProgress()) return onNotice(copy.inCall, 'info');
    samples.stopSample();
    if ((await requestAiDataConsent()) && isMounted.current) setCloning(true);
  }

  function addNewClone(clone: VoiceCallClone, selected: string | null) {
    setCloning(false);
    const isReady = clone.status === 'ready';
    const isSaved = isReady && selected === clone.id;
    addClone(userId, clone, isSaved);
    if (!isReady) return onNotice(copy.stillCloning, 'info');
    onChange(clone.id, isSaved);
    afterSheetClose(() => isMounted.current && void samples.playSample(clone.id));
  }

  const sharedCardProps = (id: string) => ({
    surface,
    chosen: id === value,
    sample: sample?.key === id ? sample.status : null,
  });
  return (
    <View>
      <Grid title={copy.mine} surface={surface} first stretchesLast>
        {[
          ...data.clones.map((clone) => {
            const openMenu = (anchor: MenuAnchor | null) => {
              samples.stopSample();
              menu.show(clone, anchor);
            };
            return (
              <VoiceCard
                key={clone.id}
                {...sharedCardProps(clone.id)}
                name={clone.name || copy.cloned}
                subtitle={cloneSubtitle(clone, copy)}
                failureReason={clone.status === 'failed' ? (clone.error ?? undefined) : undefined}
                training={clone.status === 'training'}
                failed={clone.status === 'failed'}
                onPress={(event) => {
                  if (clone.status === 'ready') choose(clone.id);
                  if (clone.status === 'failed') openMenu(anchorFromEvent(event));
                }}
                onMenu={openMenu}
              />
            );
          }),
          <CloneTile
            key="clone"
            limit={data.clones.length >= data.clone_limit ? data.clone_limit : null}
            onPress={startCloning}
          />,
        ]}
      </Grid>
      {voiceSections(data, copy.other).map(({ title, voices }) => (
        <Grid key={title} title={title} surface={surface}>
          {voices.map(({ id, name, desc }) => (
            <VoiceCard
              key={id}
              {...sharedCardProps(id)}
              name={name}
              subtitle={desc}
              onPress={() => choose(id)}
            />
          ))}
        </Grid>
      ))}
      {menu.sheets}
      <VoiceCloneSheet visible={isCloning} onClose={() => setCloning(false)} onCloned={addNewClone} />
    </View>
  );
}

type GridProps = {
  title: string;
  surface: PickerSurface;
  first?: boolean;
  /** A last card that stands alone takes up the whole row. */
  stretchesLast?: boolean;
  children: readonly ReactNode[];
};

function Grid({ title, surface, first = false, stretchesLast = false, children }: GridProps) {
  const { colors } = useTheme();
  // In two columns, large fonts would cut long names to the same first words.
  const isOneColumn = useLargeTextLayout();
  const isAloneInRow = (place: number) => place === children.length - 1 && place % 2 === 0;
  return (
    <View>
      <Text
        accessibilityRole="header"
        aria-level={2}
        style={[
          styles.title,
          first && styles.firstTitle,
          { color: colors.textDim, marginHorizontal: surface === 'page' ? 16 : 4 },
        ]}
      >
        {title}
      </Text>
      <View style={styles.grid}>
        {children.map((child, place) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the cards have keys of their own
            key={place}
            style={[styles.cell, (isOneColumn || (stretchesLast && isAloneInRow(place))) && styles.wholeRow]}
          >
            {child}
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginTop: 22, marginBottom: 8, fontSize: 13, lineHeight: 18 },
  firstTitle: { marginTop: 4 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { width: '50%', padding: 4 },
  wholeRow: { width: '100%' },
});
