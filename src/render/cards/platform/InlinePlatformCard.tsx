import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { CardFrame } from '../CardFrame';
import { ActionPlatformCard } from './ActionPlatformCard';
import { PlatformCardCover } from './PlatformCardCover';
import { PlatformCardFooter } from './PlatformCardFooter';
import { CompactBody, FlightBody, ProfileBody, StandardBody, TextBody } from './PlatformCardForms';
import { PropertyPlatformCard } from './PropertyPlatformCard';
import {
  isSourcePlatformCard,
  isYouTube,
  type PlatformEntry,
  platformHint,
  platformValue,
} from './platformCard';
import { flightView, footerView, platformFacts, standaloneWidth } from './platformCardView';
import { PLATFORM_COPY } from './platformCopy';

type InlinePlatformCardProps = PlatformEntry & {
  inGallery?: boolean;
  onOpen?: () => void;
  onOpenSource?: () => void;
};

export function InlinePlatformCard({
  item,
  meta,
  inGallery = false,
  onOpen,
  onOpenSource,
}: InlinePlatformCardProps) {
  const copy = useCopy(PLATFORM_COPY);
  const [pictureFailed, setPictureFailed] = useState(false);
  const [videoFailed, setVideoFailed] = useState(false);
  const facts = useMemo(() => platformFacts(item, meta, videoFailed), [item, meta, videoFailed]);
  if (!facts.isShown) return null;

  const size = inGallery ? styles.tile : [styles.standalone, { maxWidth: standaloneWidth(facts) }];
  if (facts.form === 'action')
    return <ActionPlatformCard item={item} meta={meta} facts={facts} style={size} />;
  if (facts.form === 'property') {
    return <PropertyPlatformCard item={item} meta={meta} facts={facts} style={size} />;
  }

  const hint = platformHint(item, meta);
  const openResult = () => {
    onOpen?.();
    if (onOpenSource && isSourcePlatformCard(item, meta)) return onOpenSource();
    const link = facts.form === 'flight' ? flightView(item, facts).booking : facts.target;
    const youTube = isYouTube(facts.platformId, facts.target);
    void openPlatformUrl(link, youTube ? { ...hint, platformId: 'youtube' } : hint);
  };
  const openAuthor = () => {
    onOpen?.();
    void openPlatformUrl(platformValue(item.author_url), {
      platformId: facts.platformId,
      id: platformValue(item.author_id),
      resultKind: 'user',
    });
  };

  const bodyProps = { item, meta, facts };
  // Taps on a video go to its player, so the card around a video isn't a button.
  const hasPlayer = facts.form === 'standard' && facts.video !== '';
  const pictureProps = { pictureFailed, onPictureFail: () => setPictureFailed(true) };
  const foot = (
    <PlatformCardFooter
      {...bodyProps}
      view={footerView(item, facts, copy)}
      onAuthor={openAuthor}
      onSource={hasPlayer ? () => void openPlatformUrl(facts.target, hint) : undefined}
    />
  );
  return (
    <CardFrame onPress={hasPlayer ? undefined : openResult} foot={foot} style={size}>
      {facts.form === 'flight' && <FlightBody {...bodyProps} />}
      {facts.form === 'profile' && <ProfileBody {...bodyProps} />}
      {facts.form === 'compact' && <CompactBody {...bodyProps} {...pictureProps} />}
      {facts.form === 'text' && <TextBody {...bodyProps} />}
      {facts.form === 'standard' && (
        <>
          <PlatformCardCover {...bodyProps} {...pictureProps} onVideoFail={() => setVideoFailed(true)} />
          <StandardBody {...bodyProps} />
        </>
      )}
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  standalone: { width: '100%', alignSelf: 'center' },
  tile: { width: '100%', flexGrow: 1 },
});
