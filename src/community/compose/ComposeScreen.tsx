/*
 * The screen on which a community post is written or edited: headline, caption and one attachment.
 * `usePublish` holds the texts, the attachment and the publishing state, and this screen shows
 * them and passes changes back. An upload is tracked here instead, as it runs in the picker and
 * blocks publishing until it ends. Leaving with unsaved changes goes through a guard that asks
 * first, while a successful publication closes the screen by itself.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLeaveGuard } from '@/auth/profile/useLeaveGuard';
import { SignedInPage } from '@/auth/SignedInPage';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { asHref } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { ErrorLine, HeaderError } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { MAX_FIELD_HEIGHT } from '@/ui/forms/formStyles';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { Text, TextInput, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AttachmentTile } from './AttachmentTile';
import AttachPicker from './AttachPicker';
import { attachmentFrom, type PostAttachment } from './attachments';
import { usePublish } from './usePublish';

/**
 * Enforced by the inputs, which accept no further characters once the limit is reached.
 */
const MAX_LENGTHS = { headline: 60, caption: 500 };

export default function CommunityComposeScreen() {
  // A hook, so it is called here and not in the function given to `SignedInPage`. Account, kind
  // and id form the key below: opening the page for another app, or switching accounts, mounts a
  // new `Compose` instead of putting the old texts under a new attachment. Without a linked
  // attachment the key ends in `undefined undefined`, which is the same for every such visit of
  // one account.
  const linkedAttachment = attachmentFrom(useLocalSearchParams());
  return (
    <SignedInPage>
      {({ id }) => (
        <Compose
          key={`${id} ${linkedAttachment?.kind} ${linkedAttachment?.id}`}
          ownerId={id}
          linkedAttachment={linkedAttachment}
        />
      )}
    </SignedInPage>
  );
}

type ComposeProps = {
  ownerId: string;
  /** The app or file that the page's address names. */
  linkedAttachment: PostAttachment | null;
};

/** An app or file has at most one post. If it has been posted before, that post is edited. */
function Compose({ ownerId, linkedAttachment }: ComposeProps) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  // Lets the Next key of the headline move on to the caption.
  const caption = useRef<TextInputHandle>(null);
  const [isPicking, setPicking] = useState(false);
  // Set by the picker, whose upload goes on after its sheet has closed. `isPicking` is false by
  // then, so the two can't be one state.
  const [isUploading, setUploading] = useState(false);
  const isPageCurrent = useIsPageCurrent(ownerId);
  const post = usePublish(ownerId, linkedAttachment);
  const { attachment, texts, isPublishing, isPublished } = post;
  // A running upload counts as a change, since its photo isn't part of the post yet and would be
  // lost without a question. Both flags turn false once the post is published, so that the
  // automatic closing below isn't held up.
  const guard = useLeaveGuard({
    dirty: !isPublished && (post.isChanged || isUploading),
    busy: !isPublished && isPublishing,
  });

  // The fallback is for a page opened directly, with nothing to go back to. It replaces this
  // screen, so that going back from the community tab doesn't return to the form.
  const close = useGoBackOr(() =>
    router.replace(asHref({ pathname: '/contacts', params: { tab: 'community' } })),
  );
  // The effect below should run when `isPublished` changes and not whenever `close` is a new
  // function. The ref is set during render, before effects run, so the effect calls the `close` of
  // the same render that saw the publication.
  const latestClose = useRef(close);
  latestClose.current = close;
  useEffect(() => {
    if (isPublished) latestClose.current();
  }, [isPublished]);

  // Both fields are locked while publishing, so the text on screen is the text being sent. The
  // publish button isn't disabled during that time but shows its loading state; before that it
  // needs a ready post and no running upload.
  const fieldProps = { editable: !isPublishing, placeholderTextColor: colors.textFaint };
  // Gives the app's word when there is no attachment, but the note that uses it is rendered only
  // with one.
  const kind = strings[attachment?.kind === 'file' ? 'kindFile' : 'kindApp'];
  // The picker is mounted all the time and only its `visible` changes. Rendering it on demand
  // would unmount it on closing, and with it the state that follows an upload.
  return (
    <ListPage plain>
      <ScreenHeader
        showBack={false}
        divider={false}
        left={<IconButton name="close" label={strings.close} onPress={close} />}
        title={post.isEdit ? strings.editTitle : strings.composeTitle}
        right={
          <PillButton
            primary
            label={strings.publish}
            loading={isPublishing}
            disabled={!isPublishing && (!post.isReady || isUploading)}
            onPress={() => void post.publish()}
          />
        }
      />
      <HeaderError text={post.error} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.form, column, { paddingBottom: bottom + 24 }]}
      >
        <TextInput
          {...fieldProps}
          value={texts.headline}
          onChangeText={(headline) => post.changeTexts({ headline })}
          maxLength={MAX_LENGTHS.headline}
          placeholder={strings.headlinePlaceholder}
          accessibilityLabel={strings.headlinePlaceholder}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => caption.current?.focus()}
          style={[styles.headline, { color: colors.text }]}
        />
        <TextInput
          {...fieldProps}
          ref={caption}
          multiline
          autoFocus={!linkedAttachment}
          value={texts.caption}
          onChangeText={(next) => post.changeTexts({ caption: next })}
          maxLength={MAX_LENGTHS.caption}
          placeholder={strings.bodyPlaceholder}
          accessibilityLabel={strings.bodyPlaceholder}
          style={[styles.caption, { color: colors.text }]}
        />
        <AttachmentTile
          attachment={attachment}
          isUploading={isUploading}
          disabled={isPublishing}
          onPick={() => setPicking(true)}
          onRemove={() => post.attach(null)}
        />
        {attachment && (
          <Text style={[styles.note, { color: colors.textDim }]}>
            {fill(post.isEdit ? strings.editNote : strings.publicNote, { kind })}
          </Text>
        )}
        {post.cannotCheck && (
          <Touchable onPress={post.checkAgain} style={styles.retry}>
            <ErrorLine text={`${strings.loadPostFailed} · ${strings.retry}`} style={styles.error} />
          </Touchable>
        )}
      </ScrollView>
      <AttachPicker
        visible={isPicking}
        onClose={() => setPicking(false)}
        photo={post.photo}
        // A photo whose upload ends after the post was discarded must not appear in the next one.
        onPick={(picked) => isPageCurrent() && post.attach(picked)}
        onUploading={setUploading}
      />
      <DiscardSheet
        visible={guard.asking}
        onDiscard={() => {
          // The post is forgotten before the guard lets the user go, so the discarded texts aren't
          // waiting when the page is opened again.
          post.forget();
          guard.leave();
        }}
        onClose={guard.stay}
      />
    </ListPage>
  );
}

/**
 * The caption starts at 120 points, grows with its text up to `MAX_FIELD_HEIGHT` and scrolls
 * inside from there on. `retry` has a minimum height of 44, because its single line of text would
 * be a small target for a finger.
 */
const styles = StyleSheet.create({
  form: { paddingHorizontal: 16, paddingTop: 8 },
  headline: { minHeight: 44, padding: 0, fontSize: 20, lineHeight: 27, fontWeight: '600', outlineWidth: 0 },
  caption: {
    minHeight: 120,
    maxHeight: MAX_FIELD_HEIGHT,
    marginTop: 4,
    marginBottom: 16,
    padding: 0,
    fontSize: 16,
    lineHeight: 25,
    textAlignVertical: 'top',
    outlineWidth: 0,
  },
  note: { marginTop: 12, fontSize: 14, lineHeight: 20 },
  retry: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center' },
  error: { marginTop: 12, marginBottom: 0 },
});
