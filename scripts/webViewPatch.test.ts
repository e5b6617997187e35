import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const CLIENT =
  'node_modules/react-native-webview/android/src/main/java/com/reactnativecommunity/webview/RNCWebViewClient.java';

/** As much of a phone as the web view needs to ask whether a page may leave. */
const phoneAround = (question: string) => `
import java.util.concurrent.atomic.*;
class Phone {
  static final String TAG = "";
  static final int SHOULD_OVERRIDE_URL_LOADING_TIMEOUT = 250;
  static class ReactContext {
    AtomicLong getJavaScriptContextHolder() { return new AtomicLong(1); }
  }
  static class WebView {
    ReactContext getContext() { return null; }
  }
  static class RNCWebView extends WebView {
    Object mMessagingJSModule = this;
    ReactContext getReactApplicationContext() { return new ReactContext(); }
    void dispatchDirectShouldStartLoadWithRequest(WritableMap event) {}
  }
  static class RNCWebViewModuleImpl {
    static final ShouldOverrideUrlLoadingLock shouldOverrideUrlLoadingLock = new ShouldOverrideUrlLoadingLock();
    static class ShouldOverrideUrlLoadingLock {
      enum ShouldOverrideCallbackState { UNDECIDED, SHOULD_OVERRIDE, DO_NOT_OVERRIDE }
      ShouldOverrideCallbackState answer;
      Pair<Double, AtomicReference<ShouldOverrideCallbackState>> getNewLock() {
        return new Pair<>(1.0, new AtomicReference<>(answer));
      }
      void removeLock(double id) {}
    }
  }
  static class UIManagerHelper {
    static UIManagerHelper getEventDispatcherForReactTag(ReactContext context, int tag) { return new UIManagerHelper(); }
    void dispatchEvent(Object event) {}
  }
  static class WritableMap {
    void putDouble(String name, double value) {}
    void putBoolean(String name, boolean value) {}
  }
  static class Filter {
    void setWaitingForCommandLoadUrl(boolean isWaiting) {}
  }
  record Pair<F, S>(F first, S second) {}
  record TopShouldStartLoadWithRequestEvent(int tag, WritableMap event) {}
  interface RNCWebViewWrapper { static int getReactTagFromWebView(WebView view) { return 1; } }
  interface SystemClock { static long elapsedRealtime() { return System.nanoTime() / 1_000_000; } }
  interface FLog {
    static void w(String tag, String text) {}
    static void e(String tag, String text, Throwable why) {}
  }
  Filter progressChangedFilter = new Filter();
  WritableMap createWebViewEvent(WebView view, String url) { return new WritableMap(); }

  ${question}

  public static void main(String[] none) {
    for (var answer : RNCWebViewModuleImpl.ShouldOverrideUrlLoadingLock.ShouldOverrideCallbackState.values()) {
      RNCWebViewModuleImpl.shouldOverrideUrlLoadingLock.answer = answer;
      System.out.println(answer + " " + new Phone().isKeptFrom(new RNCWebView(), "https://evil.example", true));
    }
  }
}`;

const hasJava = spawnSync('javac', ['-version']).status === 0;

(hasJava ? test : test.skip)('a page that keeps the app from answering stays where it is', () => {
  const client = readFileSync(CLIENT, 'utf8');
  const [question = ''] = /private boolean isKeptFrom.*?(?=@TargetApi)/s.exec(client) ?? [];
  const folder = mkdtempSync(join(tmpdir(), 'duriv-java-'));
  const file = join(folder, 'Phone.java');
  writeFileSync(file, phoneAround(question));
  const said = execFileSync('java', [file], { encoding: 'utf8' });
  rmSync(folder, { recursive: true });
  expect(said).toBe('UNDECIDED true\nSHOULD_OVERRIDE true\nDO_NOT_OVERRIDE false\n');
});
