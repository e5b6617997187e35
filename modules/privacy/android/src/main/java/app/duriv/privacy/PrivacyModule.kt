package app.duriv.privacy

import android.os.Build
import android.view.WindowManager
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Keeps what one user saw from the next who holds the phone. */
class PrivacyModule : Module() {
  private var isPictureHidden = false

  override fun definition() = ModuleDefinition {
    Name("Privacy")

    AsyncFunction("hidePicture") { isHidden: Boolean ->
      isPictureHidden = isHidden
      showOrHidePicture()
    }.runOnQueue(Queues.MAIN)

    // The system makes a new activity when the size of its texts changes.
    OnActivityEntersForeground { if (isPictureHidden) showOrHidePicture() }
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
