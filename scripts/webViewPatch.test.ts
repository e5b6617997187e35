import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const sourceOf = (name: string) =>
  readFileSync(
    `node_modules/react-native-webview/android/src/main/java/com/reactnativecommunity/webview/${name}.java`,
    'utf8',
  );

/** The parts of Android that the web view's question before leaving a page needs. */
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

/** The parts of Android that windows opened by a page need. */
const phoneWithWindows = (questions: string) => `
class Phone {
  static class WebChromeClient {
    public boolean onJsAlert(WebView view, String url, String message, JsResult result) { return false; }
    public boolean onJsConfirm(WebView view, String url, String message, JsResult result) { return false; }
    public boolean onJsBeforeUnload(WebView view, String url, String message, JsResult result) { return false; }
    public boolean onJsPrompt(WebView view, String url, String message, String given, JsPromptResult result) { return false; }
  }
  static class Activity { boolean isFinishing() { return false; } }
  static class WebView {
    int questions = 0;
    String asker = null;
    boolean isShown() { return true; }
    WebView getThemedReactContext() { return this; }
    WebView getContext() { return this; }
    Activity getCurrentActivity() { return new Activity(); }
  }
  static class JsResult {
    void confirm() {}
    void cancel() {}
  }
  static class JsPromptResult extends JsResult { void confirm(String text) {} }
  record EditText(WebView context) {
    void setText(String text) {}
    String getText() { return ""; }
  }
  interface android { interface R { interface string { int ok = 1, cancel = 2; } } }
  interface Hear { void on(Object dialog, int which); }
  interface HearCancel { void on(Object dialog); }
  static class AlertDialog {
    static class Builder {
      Builder(Activity activity) {}
      Builder setTitle(String text) { return this; }
      Builder setMessage(String text) { return this; }
      Builder setView(EditText field) { return this; }
      Builder setOnCancelListener(HearCancel hear) { return this; }
      Builder setPositiveButton(int name, Hear hear) { return this; }
      Builder setNegativeButton(int name, Hear hear) { return this; }
      void show() {}
    }
  }
  static class Client extends WebChromeClient {
    static final int MOST_QUESTIONS = 10;
    WebView mWebView = new WebView();
    ${questions}
  }

  public static void main(String[] none) {
    var client = new Client();
    int shown = 0;
    while (shown < 99 && !client.onJsBeforeUnload(client.mWebView, "", "", new JsResult())) shown += 1;
    System.out.println(shown);
  }
}`;

const hasJava = spawnSync('javac', ['-version']).status === 0;
const onPhone = hasJava ? test : test.skip;

function runJava(program: string): string {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-java-'));
  const file = join(folder, 'Phone.java');
  writeFileSync(file, program);
  const said = execFileSync('java', [file], { encoding: 'utf8' });
  rmSync(folder, { recursive: true });
  return said;
}

onPhone('a page that keeps the app from answering stays where it is', () => {
  const [question = ''] =
    /private boolean isKeptFrom.*?(?=@TargetApi)/s.exec(sourceOf('RNCWebViewClient')) ?? [];
  expect(runJava(phoneAround(question))).toBe(
    'UNDECIDED true\nSHOULD_OVERRIDE true\nDO_NOT_OVERRIDE false\n',
  );
});

onPhone('a page that leaves itself again and again doesn’t ask about it without end', () => {
  const source = sourceOf('RNCWebChromeClient');
  const [questions = ''] =
    /public boolean onJsAlert.*?(?=@Override\s+public boolean onConsole)/s.exec(source) ?? [];
  expect(runJava(phoneWithWindows(questions))).toBe('10\n');
});
