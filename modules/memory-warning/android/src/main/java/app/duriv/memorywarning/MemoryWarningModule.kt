package app.duriv.memorywarning

import android.content.ComponentCallbacks2
import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val SHORT = "short"

/** Tells JavaScript when the system runs low on memory, which React Native on Android doesn't. */
class MemoryWarningModule : Module() {
  private val callbacks = object : ComponentCallbacks2 {
    @Suppress("DEPRECATION")
    override fun onTrimMemory(level: Int) {
      // The levels in between only mean that the app has gone to the background.
      val isShort = when (level) {
        ComponentCallbacks2.TRIM_MEMORY_RUNNING_LOW, ComponentCallbacks2.TRIM_MEMORY_RUNNING_CRITICAL -> true
        else -> level >= ComponentCallbacks2.TRIM_MEMORY_MODERATE
      }
      if (isShort) sendEvent(SHORT)
    }

    // Newer Android versions give only this warning.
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
