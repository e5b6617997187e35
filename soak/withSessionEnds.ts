import { pause } from '@/lib/pause';
import type { User } from '../src/api/session/session';
import type { AccountClient } from '../test/accountClient';

const PASSWORD = 'password1';

/** Lets the server end the session of a running app, and the same user sign in again. */
export function withSessionEnds<App extends AccountClient>(app: App, account = 'anna@example.com') {
  const tokens: typeof import('@/api/request/tokens/tokenLifecycle') = require('@/api/request/tokens/tokenLifecycle');
  const accounts: typeof import('@/auth/accountSession') = require('@/auth/accountSession');
  const { connectAccount }: typeof import('@/shell/connectAccount') = require('@/shell/connectAccount');
  connectAccount();
  accounts.watchSessionEnd(() => {});
  // The service may be restarting.
  const signIn = (who: string): Promise<User> =>
    accounts.signIn(who, PASSWORD).catch(async () => {
      await pause(100);
      return signIn(who);
    });
  let { leave } = app;
  const enter = async (who: string) => {
    const { id } = await signIn(who);
    const stop = app.followAccount(id, app.queryClient);
    leave = () => {
      stop();
      app.queryClient.clear();
    };
  };
  const end = async (leaveScreens: () => void) => {
    await tokens.invalidateAuth('refresh_rejected', app.session.getRefreshToken());
    leaveScreens();
    leave();
  };
  return {
    ...app,
    leave: () => leave(),
    /** Ends the session with its screens. A guest may use the device before the user comes back. */
    async endSession(leaveScreens: () => void, guest?: { account: string; visit(): Promise<unknown> }) {
      await end(leaveScreens);
      if (guest) {
        await enter(guest.account);
        await guest.visit();
        await end(() => {});
      }
      await enter(account);
    },
  };
}
