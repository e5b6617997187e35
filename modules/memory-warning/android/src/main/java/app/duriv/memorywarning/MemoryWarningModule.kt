package app.duriv.memorywarning

import android.content.ComponentCallbacks2
import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val SHORT = "short"

/** Tells that the system runs short of memory: React Native keeps it from the scripts. */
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

    OnCreate { application?.registerComponentCallbacks(callbacks) }

    OnDestroy { application?.unregisterComponentCallbacks(callbacks) }
  }
}
