package app.duriv.sharedstream

import android.content.Intent
import android.net.Uri
import android.os.Parcelable
import android.provider.OpenableColumns
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The one file that another app shares, also where it is a plain text. */
class SharedStreamModule : Module() {
  /** What reached the app while it ran; what it was started with stays with the activity. */
  private var arrived: Intent? = null

  override fun definition() = ModuleDefinition {
    Name("SharedStream")

    OnNewIntent { arrived = it }

    AsyncFunction("takeSharedStream") {
      val opened = appContext.currentActivity?.intent
      val intent = arrived ?: opened
      val stream = intent?.let(::streamOf)
      arrived = null
      // Taken once, also when the scripts of the app start anew.
      for (taken in listOf(intent, opened)) taken?.removeExtra(Intent.EXTRA_STREAM)
      stream?.let { mapOf("uri" to it.toString(), "name" to nameOf(it), "mimeType" to typeOf(it)) }
    }
  }

  /** Null also for several files at once, which come as a list. */
  @Suppress("DEPRECATION")
  private fun streamOf(intent: Intent): Uri? =
    intent.getParcelableExtra<Parcelable>(Intent.EXTRA_STREAM) as? Uri

  private val resolver get() = appContext.reactContext?.contentResolver

  private fun typeOf(uri: Uri): String? = runCatching { resolver?.getType(uri) }.getOrNull()

  private fun nameOf(uri: Uri): String? = runCatching {
    resolver?.query(uri, arrayOf(OpenableColumns.DISPLAY_NAME), null, null, null)?.use {
      if (it.moveToFirst()) it.getString(0) else null
    }
  }.getOrNull()
}
