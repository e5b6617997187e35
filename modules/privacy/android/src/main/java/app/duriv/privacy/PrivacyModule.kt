package app.duriv.privacy

import android.os.Build
import android.view.WindowManager
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Hides the app's screenshot in the list of recent apps. */
class PrivacyModule : Module() {
  private var isPictureHidden = false

  override fun definition() = ModuleDefinition {
    Name("Privacy")

    AsyncFunction("hidePicture") { isHidden: Boolean ->
      isPictureHidden = isHidden
      showOrHidePicture()
    }.runOnQueue(Queues.MAIN)

    // Android recreates the activity, e.g. when the font size changes, and the new one has lost the setting.
    OnActivityEntersForeground { if (isPictureHidden) showOrHidePicture() }
  }

  private fun showOrHidePicture() {
    val activity = appContext.currentActivity ?: return
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
      activity.setRecentsScreenshotEnabled(!isPictureHidden)
      return
    }
    // Before Android 13 there is only this flag, which also forbids screenshots by the user.
    val secure = WindowManager.LayoutParams.FLAG_SECURE
    if (isPictureHidden) activity.window.addFlags(secure) else activity.window.clearFlags(secure)
  }
}
