/*
 * Keeps the app unmounted in one kind of build until the user has agreed to the privacy terms.
 * Gate first reads the stored consent, then either lets the app through or asks. From the question
 * the user can agree, or decline and come back to it. On both ways to "agreed", onAgreed runs
 * before the stage changes, so it is done before the children mount. In other builds the children
 * are shown at once and onAgreed isn't called.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { IS_CN_STORE_BUILD } from '@/platform/system/buildChannel';
import { quitApp } from '@/platform/system/quitApp';
import type { LegalDocument } from '@/settings/legal-pages/legalPages';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ConsentQuestion } from './ConsentQuestion';
import { GateCard, GateText } from './GateCard';
import { GateDocument } from './GateDocument';
import { cnStorePrivacyAgreed, storeCnStorePrivacy } from './storedConsent';
import { useGateTexts } from './useGateTexts';

type GateProps = {
  /** Called before the app below is mounted. */
  onAgreed: () => void;
  children: ReactNode;
};
type Stage = 'checking' | 'ask' | 'declined' | 'agreed';

/**
 * Builds for the mainland store may do nothing before the user has agreed, so the app below isn't even
 * mounted.
 */
export const CnStorePrivacyGate = (props: GateProps) =>
  IS_CN_STORE_BUILD ? <Gate {...props} /> : props.children;

function Gate({ onAgreed, children }: GateProps) {
  const { ui } = useTheme();
  const texts = useGateTexts();
  // While checking, neither card is shown, so users who agreed earlier don't see the question
  // flash up.
  const [stage, setStage] = useState<Stage>('checking');
  const [ticked, setTicked] = useState(false);
  const [isTickMissing, setTickMissing] = useState(false);
  const questionScroll = useRef<ScrollView>(null);
  const [doc, setDoc] = useState<LegalDocument | null>(null);

  useEffect(() => {
    // The read can't be cancelled, so its late result is dropped instead. The effect runs again if
    // onAgreed changes, so the parent should pass a stable function, or the stored consent is read
    // again and the stage is set anew.
    let isUnmounted = false;
    cnStorePrivacyAgreed().then((agreed) => {
      if (isUnmounted) return;
      if (agreed) onAgreed();
      setStage(agreed ? 'agreed' : 'ask');
    });
    return () => {
      isUnmounted = true;
    };
  }, [onAgreed]);

  const tick = () => {
    setTicked(!ticked);
    setTickMissing(false);
  };
  const agree = () => {
    if (!ticked) {
      setTickMissing(true);
      // The warning line appears only with the next render and makes the content longer. Scrolling
      // a frame later can include it.
      requestAnimationFrame(() => questionScroll.current?.scrollToEnd());
      return;
    }
    // The app opens without waiting for the consent to be written.
    void storeCnStorePrivacy();
    onAgreed();
    setStage('agreed');
  };

  if (stage === 'agreed') return children;
  return (
    <View style={ui.screen}>
      {stage === 'ask' && (
        <GateCard
          title={texts.title}
          scrollRef={questionScroll}
          buttons={[
            { label: texts.disagree, tone: 'plain', onPress: () => setStage('declined') },
            { label: texts.agree, tone: 'primary', onPress: agree },
          ]}
        >
          <ConsentQuestion ticked={ticked} isTickMissing={isTickMissing} onTick={tick} onOpen={setDoc} />
        </GateCard>
      )}
      {stage === 'declined' && (
        <GateCard
          title={texts.declinedTitle}
          buttons={[
            { label: texts.exit, tone: 'plain', onPress: quitApp },
            { label: texts.reread, tone: 'primary', onPress: () => setStage('ask') },
          ]}
        >
          <GateText>{texts.declinedBody}</GateText>
        </GateCard>
      )}
      <GateDocument doc={doc} onChange={setDoc} />
    </View>
  );
}
