import { requireOptionalNativeModule } from 'expo';

const appConfig = requireOptionalNativeModule<{ manifest: unknown }>('ExponentConstants')?.manifest;

/** From the installed app: `Constants.expoConfig` comes from an update of the scripts, which may lack the settings. */
export const buildSettings: Record<string, unknown> | undefined =
  typeof appConfig === 'string' ? JSON.parse(appConfig).extra : {};
