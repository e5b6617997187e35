import { clock, leaveOrReturn } from './clock';
import { callableModule, emit, registerCallable } from './events';
import { EventEmitter, NativeModule, SharedObject, SharedRef } from './expoClasses';
import { expoModule } from './expoModules';
import { fault, takeFaults } from './faults';
import { callsOf } from './functions';
import { declarations, device, hardware } from './given';
import { turn } from './reactNativeBehaviours';
import { reactNativeModule } from './reactNativeModules';
import { drawing, drawn, INSETS, send, timesDrawn, type ViewNode } from './screen';

const WARNING = 2;

/** The globals that React Native expects in the engine. */
const engine = {
  ...clock,
  nativeLoggingHook(text: string, level: number) {
    if (level >= WARNING) fault(level === WARNING ? 'warning' : 'error', text);
  },
  nativeFabricUIManager: drawing,
  __turboModuleProxy: reactNativeModule,
  nativeModuleProxy: new Proxy(
    {},
    { get: (_, name) => (typeof name === 'string' ? reactNativeModule(name) : undefined) },
  ),
  __nativeComponentRegistry__hasComponent: () => true,
  RN$Bridgeless: true,
  RN$registerCallableModule: registerCallable,
  RN$LegacyInterop_UIManager_getConstants: () => ({}),
  RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({
    NativeProps: {},
    Commands: {},
    bubblingEventTypes: {},
    directEventTypes: {},
  }),
  RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({}),
  RN$isRuntimeReady: () => true,
  RN$hasHandledFatalException: () => false,
  RN$notifyOfFatalException() {},
  _WORKLETS_VERSION_CPP: device.versions.worklets,
  _REANIMATED_VERSION_CPP: device.versions.reanimated,
};

function viewConfig(module: string, view?: string) {
  const name = ['ViewManagerAdapter', module, ...(view ? [view] : [])].join('_');
  const declared = declarations.views[name];
  if (!declared) fault('view', `no ${name}`);
  const names = Object.keys(declared?.props ?? {});
  return { validAttributes: Object.fromEntries(names.map((prop) => [prop, true])), directEventTypes: {} };
}

const expo = {
  EventEmitter,
  NativeModule,
  SharedObject,
  SharedRef,
  modules: new Proxy(
    {},
    {
      get: (_, name) => (typeof name === 'string' ? expoModule(name) : undefined),
      has: (_, name) => typeof name === 'string' && !!expoModule(name),
    },
  ),
  uuidv4: hardware.uuid,
  getViewConfig: viewConfig,
  installOnUIRuntime() {},
  expoModulesCoreVersion: { version: '57.0.0', major: 57, minor: 0, patch: 0 },
  cacheDir: hardware.disk.cache,
  documentsDir: hardware.disk.documents,
};

Object.assign(globalThis, engine, { expo });

type PageQuestions = { onShouldStartLoadWithRequest(event: object): void };
type Registry = { runApplication(name: string, about: object): void };

export const nativeSide = {
  start: () =>
    (callableModule('AppRegistry') as Registry).runApplication('main', {
      rootTag: 1,
      initialProps: {},
      fabric: true,
    }),
  callsOf,
  takeFaults,
  drawn,
  timesDrawn,
  statusBarHeight: INSETS.top,
  send,
  emit,
  turn,
  /** Asks the app whether a web page may open an address, as Android does; the answer is `shouldStartLoad…`. */
  askToOpen(page: ViewNode, request: object) {
    const { onShouldStartLoadWithRequest: ask } = callableModule(
      'RNCWebViewMessagingModule',
    ) as PageQuestions;
    ask({ nativeEvent: request, messagingModuleName: page.props.messagingModuleName });
  },
  emitFrom: (module: string, name: string, data: unknown) => expoModule(module)?.emit(name, data),
  appState(state: 'active' | 'background') {
    leaveOrReturn(state === 'background');
    emit('appStateDidChange', { app_state: state });
  },
};

export type NativeSide = typeof nativeSide;
