package app.duriv.memorywarning

import android.app.ActivityManager
import android.content.ComponentCallbacks2
import android.content.Context
import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val SHORT = "short"

/** Tells JavaScript when the system runs low on memory, which React Native on Android doesn't. */
class MemoryWarningModule : Module() {
  private val callbacks = object : ComponentCallbacks2 {
    // Since Android 14 this is only called when the app leaves the screen, whether memory is short or not.
    override fun onTrimMemory(level: Int) {
      if (isMemoryLow()) sendEvent(SHORT)
    }

    @Deprecated("Deprecated in Java")
    override fun onLowMemory() = sendEvent(SHORT)

    override fun onConfigurationChanged(configuration: Configuration) = Unit
  }

  private fun isMemoryLow(): Boolean {
    val manager = application?.getSystemService(Context.ACTIVITY_SERVICE) as? ActivityManager ?: return false
    return ActivityManager.MemoryInfo().also(manager::getMemoryInfo).lowMemory
  }

  private val application get() = appContext.reactContext?.applicationContext

  override fun definition() = ModuleDefinition {
    Name("MemoryWarning")

    Events(SHORT)

    OnCreate { application?.registerComponentCallbacks(callbacks) }

    OnDestroy { application?.unregisterComponentCallbacks(callbacks) }
  }
}
