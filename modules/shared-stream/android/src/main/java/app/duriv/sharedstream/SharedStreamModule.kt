package app.duriv.sharedstream

import android.content.Intent
import android.net.Uri
import android.os.Parcelable
import android.provider.OpenableColumns
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The activity's name for what a picker has answered to nobody. */
private const val LATE_ANSWER = "lateAnswer"

/**
 * Files that reach the app, but none of its libraries. Of what is shared: a single file that is a plain text, and the
 * words below pictures. And what was chosen in a picker behind which the system had ended the app.
 */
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
      val caption = intent?.let(::captionOf)
      arrived = null
      // Taken once, also when the scripts of the app start anew.
      for (taken in listOf(intent, opened)) taken?.removeExtra(Intent.EXTRA_STREAM)
      mapOf(
        "uri" to stream?.toString(),
        "name" to stream?.let(::nameOf),
        "mimeType" to stream?.let(::typeOf),
        "caption" to caption,
      )
    }

    AsyncFunction("takeLatePicks") {
      val opened = appContext.currentActivity?.intent
      val chosen = opened?.let(::lateAnswerOf)?.let(::chosenIn).orEmpty()
      opened?.removeExtra(LATE_ANSWER)
      chosen.map { mapOf("uri" to it.toString(), "name" to nameOf(it), "mimeType" to typeOf(it)) }
    }
  }

  @Suppress("DEPRECATION")
  private fun lateAnswerOf(intent: Intent): Intent? = intent.getParcelableExtra<Parcelable>(LATE_ANSWER) as? Intent

  /** Several come as a list, which some pickers also give of one. */
  private fun chosenIn(answer: Intent): List<Uri> {
    val listed = answer.clipData?.let { clip -> (0 until clip.itemCount).mapNotNull { clip.getItemAt(it).uri } }
    return (listOfNotNull(answer.data) + listed.orEmpty()).distinct()
  }

  /** Null also for several files at once, which come as a list. */
  @Suppress("DEPRECATION")
  private fun streamOf(intent: Intent): Uri? =
    intent.getParcelableExtra<Parcelable>(Intent.EXTRA_STREAM) as? Uri

  /** Links of web pages may bring words, too, but no file. */
  @Suppress("DEPRECATION")
  private fun captionOf(intent: Intent): String? {
    val hasFile =
      streamOf(intent) != null || intent.getParcelableArrayListExtra<Parcelable>(Intent.EXTRA_STREAM) != null
    return if (hasFile) intent.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString() else null
  }

  private val resolver get() = appContext.reactContext?.contentResolver

  private fun typeOf(uri: Uri): String? = runCatching { resolver?.getType(uri) }.getOrNull()

  private fun nameOf(uri: Uri): String? = runCatching {
    resolver?.query(uri, arrayOf(OpenableColumns.DISPLAY_NAME), null, null, null)?.use {
      if (it.moveToFirst()) it.getString(0) else null
    }
  }.getOrNull()
}
