package app.duriv.memorywarning

import android.content.ComponentCallbacks2
import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val SHORT = "short"

/** The activity's name for a start after which its user is to find all as it was. */
private const val IS_RETURN = "isReturn"

/** Tells that the system runs short of memory, or has ended the app for it: React Native keeps both from the scripts. */
class MemoryWarningModule : Module() {
  private val callbacks = object : ComponentCallbacks2 {
    @Suppress("DEPRECATION")
    override fun onTrimMemory(level: Int) {
      // The levels in between only say that the app was left.
      val isShort = when (level) {
        ComponentCallbacks2.TRIM_MEMORY_RUNNING_LOW, ComponentCallbacks2.TRIM_MEMORY_RUNNING_CRITICAL -> true
        else -> level >= ComponentCallbacks2.TRIM_MEMORY_MODERATE
      }
      if (isShort) sendEvent(SHORT)
    }

    // Newer systems say no more than this.
    @Deprecated("Deprecated in Java")
    override fun onLowMemory() = sendEvent(SHORT)

    override fun onConfigurationChanged(configuration: Configuration) = Unit
  }

  private val application get() = appContext.reactContext?.applicationContext

  override fun definition() = ModuleDefinition {
    Name("MemoryWarning")

    Events(SHORT)

    // Answered once: scripts that start anew later follow no end of the app.
    Function("takeReturn") {
      val opened = appContext.currentActivity?.intent
      val isReturn = opened?.getBooleanExtra(IS_RETURN, false) == true
      opened?.removeExtra(IS_RETURN)
      isReturn
    }

    OnCreate { application?.registerComponentCallbacks(callbacks) }

    OnDestroy { application?.unregisterComponentCallbacks(callbacks) }
  }
}
