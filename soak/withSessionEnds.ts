import { pause } from '@/lib/pause';
import type { User } from '../src/api/session/session';
import type { AccountClient } from '../test/accountClient';

const PASSWORD = 'password1';

/** For an app that was just loaded: its server may end the session, and the same user signs in again. */
export function withSessionEnds<App extends AccountClient>(app: App, account = 'anna@example.com') {
  const tokens: typeof import('@/api/session/tokenLifecycle') = require('@/api/session/tokenLifecycle');
  const accounts: typeof import('@/auth/accountSession') = require('@/auth/accountSession');
  const { connectAccount }: typeof import('@/shell/connectAccount') = require('@/shell/connectAccount');
  connectAccount();
  accounts.followInvalidation(() => {});
  // The service may just be starting anew.
  const signIn = (): Promise<User> =>
    accounts.signIn(account, PASSWORD).catch(async () => {
      await pause(100);
      return signIn();
    });
  let { leave } = app;
  return {
    ...app,
    leave: () => leave(),
    /** The screens go with the account. */
    async endSession(leaveScreens: () => void) {
      await tokens.invalidateAuth('refresh_rejected', app.session.getRefreshToken());
      leaveScreens();
      leave();
      const { id } = await signIn();
      const stop = app.followAccount(id, app.queryClient);
      leave = () => {
        stop();
        app.queryClient.clear();
      };
    },
  };
}
