package app.duriv.privacy

import android.os.Build
import android.view.WindowManager
import android.webkit.CookieManager
import android.webkit.WebStorage
import androidx.webkit.ProfileStore
import androidx.webkit.WebViewFeature
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Keeps what one user saw from the next who holds the phone. */
class PrivacyModule : Module() {
  private var isPictureHidden = false

  override fun definition() = ModuleDefinition {
    Name("Privacy")

    AsyncFunction("forgetPages") { promise: Promise ->
      forgetPagesApart()
      WebStorage.getInstance().deleteAllData()
      val cookies = CookieManager.getInstance()
      cookies.removeAllCookies {
        // Else they are on the disk for another half a minute, and back when the app ends meanwhile.
        cookies.flush()
        promise.resolve(null)
      }
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("hidePicture") { isHidden: Boolean ->
      isPictureHidden = isHidden
      showOrHidePicture()
    }.runOnQueue(Queues.MAIN)

    // The system makes a new activity when the size of its texts changes.
    OnActivityEntersForeground { if (isPictureHidden) showOrHidePicture() }
  }

  /** Small apps of others keep what they know apart from each other. */
  private fun forgetPagesApart() {
    if (!WebViewFeature.isFeatureSupported(WebViewFeature.MULTI_PROFILE)) return
    val profiles = ProfileStore.getInstance()
    for (name in profiles.allProfileNames) {
      val profile = profiles.getOrCreateProfile(name)
      profile.webStorage.deleteAllData()
      profile.cookieManager.removeAllCookies(null)
      profile.cookieManager.flush()
    }
  }

  private fun showOrHidePicture() {
    val activity = appContext.currentActivity ?: return
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
      activity.setRecentsScreenshotEnabled(!isPictureHidden)
      return
    }
    // Older phones know only this, which keeps users from taking pictures as well.
    val secure = WindowManager.LayoutParams.FLAG_SECURE
    if (isPictureHidden) activity.window.addFlags(secure) else activity.window.clearFlags(secure)
  }
}
