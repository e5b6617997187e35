/*
 * Draws the header buttons of a running app from two sources: the runner's state and what is known
 * of the user's own app. Presses go back to the runner, whose changed state then redraws the
 * buttons. The owner's edit button and the viewer's menu exclude each other through
 * `showsOwnerTools`, while sharing is there for anybody signed in.
 */
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { IconButton } from '@/ui/header/IconButton';
import { useToast } from '@/ui/notices/useToast';
import type { AppRunner } from '../appRunner';
import { mayFillScreen } from '../runnerState';
import { useOwnerCopy } from './ownerCopy';
import { ShareButton } from './ShareButton';
import type { OwnApp } from './useOwnApp';
import { ViewerTools } from './ViewerTools';

type RunnerToolsProps = {
  runner: AppRunner;
  ownApp: OwnApp;
  title: string;
  isSignedIn: boolean;
  onLeave: () => void;
};

/** The buttons in the header of a running app: other ones for its owner than for everybody else. */
export function RunnerTools({ runner, ownApp, title, isSignedIn, onLeave }: RunnerToolsProps) {
  const { t } = useTranslation();
  const copy = useOwnerCopy();
  const toast = useToast();
  // Subscribes to the whole state, which `mayFillScreen` takes as its argument.
  const state = runner.state.use();
  const { dashboard, isEditing, isOwned, app } = state;
  // Null or undefined when the user can't edit or the app has no panel; the `{}` below then leaves
  // `page` undefined, which hides the dashboard button.
  const adminPanel = ownApp.canEdit ? ownApp.app?.admin_panel : null;
  const { page, view_key: viewKey } = adminPanel ?? {};

  return (
    <>
      {mayFillScreen(state) && (
        <IconButton
          name="expand-outline"
          label={t('apps.fullscreen')}
          onPress={() => {
            keyboard.dismiss();
            runner.enterFullScreen();
          }}
        />
      )}
      {page && (
        <IconButton
          name={dashboard ? 'settings' : 'settings-outline'}
          label={dashboard ? copy.backToApp : adminPanel?.label || copy.dashboard}
          onPress={() => {
            keyboard.dismiss();
            // `dashboard` still holds the value from before the press. If it is set, null leads
            // back to the app and the notice says so; otherwise the panel's page opens, with ''
            // for a missing key.
            runner.showDashboard(dashboard ? null : { page, viewKey: viewKey ?? '' });
            toast.info(dashboard ? copy.nowApp : copy.nowDashboard);
          }}
        />
      )}
      {ownApp.showsOwnerTools && (
        <IconButton
          name={isEditing ? 'pencil' : 'pencil-outline'}
          label={copy.edit}
          disabled={!ownApp.canEdit}
          onPress={() => {
            // Only leaving the edit mode dismisses the keyboard; entering it leaves the keyboard
            // alone.
            if (isEditing) keyboard.dismiss();
            runner.setEditing(!isEditing);
          }}
        />
      )}
      {isSignedIn && (
        <ShareButton
          runner={runner}
          title={ownApp.app?.title || title}
          ownAppId={isOwned ? (ownApp.app?.id ?? null) : null}
        />
      )}
      {!ownApp.showsOwnerTools && app.isMiniApp && isSignedIn && (
        <ViewerTools
          address={runner.publicAddress}
          title={title}
          // Until the server has said that the app is somebody else's.
          disabled={isOwned !== false}
          onBlocked={onLeave}
        />
      )}
    </>
  );
}
