/*
 * Compiles and runs methods cut out of the Java sources of react-native-webview on the developer's
 * own Java, without a phone. sourceOf cuts a stretch of text from an installed source file, and a
 * template puts it into a class named Phone, surrounded by tiny versions of the Android classes it
 * calls. run starts that program and returns the lines it printed, which the tests compare with
 * the expected ones. The templates are functions, so the Java sources are read only inside a test
 * that really runs, not when the tests are skipped for lack of a JDK.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/**
 * The path is relative, so the tests must be started from the folder that holds node_modules.
 */
const SOURCES = 'node_modules/react-native-webview/android/src/main/java/com/reactnativecommunity/webview';

/** The part of a Java class from one line up to another. */
function sourceOf(name: string, from: string, to: string): string {
  const text = readFileSync(join(SOURCES, `${name}.java`), 'utf8');
  // Both markers are plain text, not patterns, and the first match counts. A marker for the start
  // must therefore be long enough not to match something earlier in the class.
  const start = text.indexOf(from);
  const end = text.indexOf(to, start);
  // An update of the package may rename or move a method. This names the marker that is gone,
  // instead of leaving a puzzling Java error about half a method.
  if (start < 0 || end < 0) throw new Error(`${name} no longer has: ${start < 0 ? from : to}`);
  // The end marker itself is left out, so the next method's first words do not end up in the
  // program.
  return text.slice(start, end);
}

/**
 * Cut-out code may carry these annotations. Empty declarations are enough for Java to compile it,
 * and they are added only to the templates that need them.
 */
const ANNOTATIONS = '@interface NonNull {} @interface Nullable {}';

/** Just enough of Android for a page that blocks the process of all web views. */
const STUCK_PAGE = () => `
class Phone extends WebView {
  ${sourceOf('RNCWebView', 'private void endWhenStuck()', 'public void setBasicAuthCredential')}
  public static void main(String[] complaints) {
    Phone page = new Phone();
    page.endWhenStuck();
    for (String complaint : complaints) {
      System.out.println(complaint);
      if (complaint.equals("stuck")) WebViewCompat.client.onRenderProcessUnresponsive(page, new WebViewRenderProcess());
      else WebViewCompat.client.onRenderProcessResponsive(page, new WebViewRenderProcess());
    }
  }
}
${ANNOTATIONS}
class WebView {}
class WebViewRenderProcess {
  boolean terminate() { System.out.println("ended"); return true; }
}
abstract class WebViewRenderProcessClient {
  abstract void onRenderProcessUnresponsive(WebView view, WebViewRenderProcess process);
  abstract void onRenderProcessResponsive(WebView view, WebViewRenderProcess process);
}
class WebViewCompat {
  static WebViewRenderProcessClient client;
  static void setWebViewRenderProcessClient(WebView view, WebViewRenderProcessClient given) { client = given; }
}`;

/** Just enough of Android for pages that play sound while the app leaves the screen and comes back. */
const LOUD_PAGE = () => `
class Phone implements LifecycleEventListener {
  boolean mayCapture;
  ${sourceOf('RNCWebView', 'public void onHostResume()', 'public void onHostDestroy()')}
  public String toString() { return mayCapture ? "call" : "page"; }
  public static void main(String[] none) {
    for (boolean mayCapture : new boolean[] { false, true }) {
      Phone page = new Phone();
      page.mayCapture = mayCapture;
      page.onHostPause();
      page.onHostResume();
    }
  }
}
interface LifecycleEventListener {
  void onHostResume();
  void onHostPause();
}
class WebViewFeature {
  static final String MUTE_AUDIO = "";
  static boolean isFeatureSupported(String name) { return true; }
}
class WebViewCompat {
  static void setAudioMuted(Object page, boolean isMuted) { System.out.println(page + " muted " + isMuted); }
}`;

/** Just enough of Android for a page that has loaded, with or without a cookie. */
const SIGNED_IN_PAGE = () => `
class Phone extends WebViewClient {
  boolean mLastLoadFailed;
  void emitFinishEvent(WebView page, String url) {}
  ${sourceOf('RNCWebViewClient', 'public void onPageFinished', '@Override')}
  public static void main(String[] urls) {
    for (String url : urls) new Phone().onPageFinished(new RNCWebView(), url);
  }
}
class WebViewClient { public void onPageFinished(WebView page, String url) {} }
class WebView {}
class RNCWebView extends WebView {
  void callInjectedJavaScript() {}
  ${sourceOf('RNCWebView', 'CookieManager getCookieManager()', '/**')}
}
record Profile(CookieManager getCookieManager) {}
record CookieManager(String profile) {
  static CookieManager getInstance() { return new CookieManager("default"); }
  String getCookie(String url) { return url.startsWith(profile) ? "id=1" : null; }
  void flush() { System.out.println("saves " + profile); }
}
class CookieSyncManager {
  static CookieSyncManager getInstance() { return null; }
  void sync() {}
}
class Build {
  static class VERSION { static int SDK_INT = 36; }
  static class VERSION_CODES { static int LOLLIPOP = 21; }
}
class WebViewFeature {
  static final String MULTI_PROFILE = "";
  static boolean isFeatureSupported(String name) { return true; }
}
class WebViewCompat {
  static Profile getProfile(WebView page) { return new Profile(new CookieManager("app")); }
}`;

/** Just enough of Android for a page that asks for a fresh picture or recording. */
const CAMERA_PAGE = () => `
import java.util.ArrayList;
class Phone {
  static final int PICKER = 1;
  ValueCallback<Uri[]> mFilePathCallback;
  Phone mContext = this;
  boolean mayUseCamera;
  boolean grants;
  Activity getCurrentActivity() { return new Activity(); }
  Phone getPermissionAwareActivity() { return this; }
  void requestPermissions(String[] names, int request, PermissionListener listener) {
    mayUseCamera = grants;
    listener.onRequestPermissionsResult(request, names, null);
  }
  boolean needsCameraPermission() { return !mayUseCamera; }
  String[] getAcceptedMimeType(String[] types) { return types; }
  boolean arrayContainsString(String[] types, String part) { return types[0].contains(part); }
  boolean acceptsImages(String[] types) { return types[0].equals("image/*"); }
  boolean acceptsVideo(String[] types) { return types[0].equals("video/*"); }
  Intent getPhotoIntent() { return new Intent("camera"); }
  Intent getVideoIntent() { return new Intent("camera"); }
  Intent getFileChooserIntent(String[] types, boolean isMultiple) { return new Intent("files"); }
  ${sourceOf('RNCWebViewModuleImpl', 'public boolean startPhotoPickerIntent(final', 'public void setDownloadRequest')}
  public static void main(String[] types) {
    for (String type : types)
      for (boolean grants : new boolean[] { true, false }) {
        Phone phone = new Phone();
        phone.grants = grants;
        phone.startPhotoPickerIntent(new String[] { type }, false, null, true);
      }
  }
}
interface PermissionListener { boolean onRequestPermissionsResult(int request, String[] names, int[] results); }
class Manifest {
  static class permission { static final String CAMERA = ""; }
}
enum MimeType {
  IMAGE("image"), VIDEO("video");
  final String value;
  MimeType(String value) { this.value = value; }
}
interface ValueCallback<T> {}
interface Parcelable {}
interface Uri {}
interface Log { static void w(String tag, String text) { System.out.println(text); } }
class Activity {
  Object getPackageManager() { return null; }
  void startActivityForResult(Intent intent, int request) { System.out.println(intent.action()); }
}
record Intent(String action) implements Parcelable {
  static final String ACTION_CHOOSER = "choice", EXTRA_INTENT = "", EXTRA_INITIAL_INTENTS = "";
  void putExtra(String name, Object value) {}
  Object resolveActivity(Object manager) { return this; }
}`;

/** Just enough of Android for a page that asks an app whether it may open an address. */
const BUSY_APP = () => `
import java.util.*;
import java.util.concurrent.atomic.AtomicReference;
class Phone extends RNCWebViewModuleImpl.ShouldOverrideUrlLoadingLock {
  static final String TAG = "";
  static final int SHOULD_OVERRIDE_URL_LOADING_TIMEOUT = 20;
  record TopShouldStartLoadWithRequestEvent(int tag, WritableMap event) {}
  interface RNCWebViewWrapper { static int getReactTagFromWebView(WebView view) { return 1; } }
  interface SystemClock { static long elapsedRealtime() { return System.nanoTime() / 1_000_000; } }
  interface FLog {
    static void w(String tag, String text) {}
    static void e(String tag, String text, Throwable why) {}
  }
  static class UIManagerHelper {
    static UIManagerHelper getEventDispatcherForReactTag(ReactContext context, int tag) { return null; }
    void dispatchEvent(Object event) {}
  }
  static class Filter { void setWaitingForCommandLoadUrl(boolean isWaiting) {} }
  Filter progressChangedFilter;
  WritableMap createWebViewEvent(WebView view, String url) { return new WritableMap(); }

  ${sourceOf('RNCWebViewClient', 'public boolean shouldOverrideUrlLoading(WebView view, String url)', '@TargetApi(Build.VERSION_CODES.N)')}

  public static void main(String[] answers) {
    for (String answer : answers) {
      RNCWebView view = new RNCWebView();
      Phone client = new Phone();
      client.asked = new WebResourceRequest(!answer.equals("frame"));
      System.out.println(answer + ": stays " + client.shouldOverrideUrlLoading(view, client.asked.getUrl()));
      view.later.remove().run();
      new RNCWebViewModuleImpl().shouldStartLoadWithLockIdentifier(!answer.equals("no"), RNCWebView.question);
      view.later.remove().run();
    }
  }
}
${ANNOTATIONS}
class Pair<F, S> {
  final F first;
  final S second;
  Pair(F first, S second) { this.first = first; this.second = second; }
}
record WebResourceRequest(boolean isForMainFrame) {
  boolean hasGesture() { return true; }
  boolean isRedirect() { return false; }
  String getUrl() { return "https://page.example/next"; }
}
class ReactContext {
  AtomicReference<Integer> getJavaScriptContextHolder() { return new AtomicReference<>(1); }
}
class WritableMap {
  void putDouble(String name, double value) { RNCWebView.question = value; }
  void putBoolean(String name, boolean value) {}
  void putString(String name, String value) {}
}
class WebView {
  ReactContext getContext() { return null; }
  Queue<Runnable> later = new ArrayDeque<>();
  void postDelayed(Runnable run, long ms) { later.add(run); }
  void loadUrl(String url) { System.out.println("loads " + url); }
}
class RNCWebView extends WebView {
  static double question;
  Object mMessagingJSModule = this;
  ReactContext getReactApplicationContext() { return new ReactContext(); }
  void dispatchDirectShouldStartLoadWithRequest(WritableMap event) {}
}
class RNCWebViewModuleImpl {
  ${sourceOf('RNCWebViewModuleImpl', 'protected static class ShouldOverrideUrlLoadingLock', 'private enum MimeType')}
  ${sourceOf('RNCWebViewModuleImpl', 'public void shouldStartLoadWithLockIdentifier', 'public Uri[]')}
}`;

/**
 * Starts a whole program from one source file and returns its output line by line. Java compiles
 * such a file in memory and launches the first class in it, so Phone has to stay the first class
 * of each template. The other arguments reach its main method.
 */
function run(program: string, ...given: string[]): string[] {
  // Each call gets a folder of its own, so that programs running at the same time do not overwrite
  // each other's Phone.java.
  const folder = mkdtempSync(join(tmpdir(), 'duriv-java-'));
  const file = join(folder, 'Phone.java');
  writeFileSync(file, program);
  try {
    // A compile error or an uncaught Java exception ends java with a failure, at which
    // execFileSync throws and the test fails. Trimming removes the last line break, which would
    // otherwise add an empty entry: "saves app" and a line break become just ['saves app'].
    return execFileSync('java', [file, ...given], { encoding: 'utf8' })
      .trim()
      .split('\n');
  } finally {
    // Also runs when Java fails, so no folder is left behind.
    rmSync(folder, { recursive: true });
  }
}

/**
 * Running a source file needs the compiler, which a plain Java runtime lacks, so javac is asked
 * for rather than java. When the command does not exist, spawnSync does not throw but gives the
 * status null, and the tests are skipped instead of failing.
 */
const onPhone = spawnSync('javac', ['-version']).status === 0 ? test : test.skip;

// Each word is printed before its callback runs, so 'ended' stands right behind the complaint that
// caused it. The process ends at the third complaint in a row. If 'back' did not start the count
// anew, 'ended' would already follow the first 'stuck' after it.
onPhone('a page in an endless loop is ended, one that was only slow goes on', () => {
  expect(run(STUCK_PAGE(), 'stuck', 'stuck', 'back', 'stuck', 'stuck', 'stuck')).toEqual([
    ...['stuck', 'stuck', 'back', 'stuck', 'stuck', 'stuck'],
    'ended',
  ]);
});

// The program pauses and resumes two pages, first one that may not capture, then one that may. The
// first is muted and unmuted. The second prints nothing on pausing, so its sound goes on, and only
// resuming prints a line for it.
onPhone('a page is silent behind other apps, a call in one is not', () => {
  expect(run(LOUD_PAGE())).toEqual(['page muted true', 'page muted false', 'call muted false']);
});

// The app answers only after shouldOverrideUrlLoading has waited out its 20 ms and returned true,
// which keeps the page where it is. The program then runs one delayed task before the answer and
// one after it. Taking a task from an empty queue throws, so the code must have queued one both
// times.
onPhone('an address that a busy app allows late is loaded then, and no other', () => {
  // 'frame' is allowed like 'yes', but its request comes from a frame inside the page. Loading
  // that address would replace the whole page, so no 'loads' line may follow.
  expect(run(BUSY_APP(), 'yes', 'no', 'frame')).toEqual([
    'yes: stays true',
    'loads https://page.example/next',
    'no: stays true',
    'frame: stays true',
  ]);
});

// A cookie exists only where the address begins with the name of the profile. The first address
// has one in the profile "app", so that store is flushed; the second has none, and nothing is
// written. A line 'saves default' would mean that the common store was used instead of the page's
// own.
onPhone('the sign-in of a small app is saved as soon as its page has loaded', () => {
  expect(run(SIGNED_IN_PAGE(), 'app/signed-in', 'other/signed-out')).toEqual(['saves app']);
});

// Each type is tried first with the permission granted, then with it denied, which gives four
// lines. Only a picture with permission opens the camera; a denied picture and both sound requests
// end in the choice. The listener receives null as its results, so the code has to ask
// needsCameraPermission again. Logged warnings are printed too and would show up as extra lines.
onPhone(
  'a page that asks for a fresh picture opens the camera once the user allows it, else a choice of files',
  () => {
    expect(run(CAMERA_PAGE(), 'image/*', 'audio/*')).toEqual(['camera', 'choice', 'choice', 'choice']);
  },
);
