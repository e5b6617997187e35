package app.duriv.launchintent

import android.content.Intent
import android.net.Uri
import android.os.Parcelable
import android.provider.OpenableColumns
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Set by our activity when Android restarts the app after ending it in the background. */
private const val IS_RETURN = "isReturn"

/** Holds the result of a file picker that was open when Android ended the app. */
private const val LATE_ANSWER = "lateAnswer"

/**
 * Reads what our libraries leave out of the launch intent: whether Android had ended the app, what was chosen in a file
 * picker meanwhile, and some shared content (a single plain text file, text that comes with files, formatted text).
 */
class LaunchIntentModule : Module() {
  /** The newest intent since the start. The activity keeps returning the first one. */
  private var arrived: Intent? = null

  override fun definition() = ModuleDefinition {
    Name("LaunchIntent")

    OnNewIntent { arrived = it }

    // True only once: if JavaScript restarts later, Android hasn't ended the app again.
    Function("takeReturn") {
      val isReturn = opened?.getBooleanExtra(IS_RETURN, false) == true
      opened?.removeExtra(IS_RETURN)
      isReturn
    }

    AsyncFunction("takeSkippedShare") {
      val intent = arrived ?: opened
      val stream = intent?.let(::streamOf)
      val words = intent?.let(::wordsOf)
      arrived = null
      // Removed, so that JavaScript doesn't read the same content again after a restart.
      for (taken in listOf(intent, opened)) {
        taken?.removeExtra(Intent.EXTRA_STREAM)
        taken?.removeExtra(Intent.EXTRA_TEXT)
      }
      mapOf("file" to stream?.toString(), "words" to words)
    }

    AsyncFunction("takeInterruptedPicks") {
      val chosen = opened?.let(::lateAnswerOf)?.let(::chosenIn).orEmpty()
      opened?.removeExtra(LATE_ANSWER)
      chosen.map { mapOf("uri" to it.toString()) + about(it) }
    }

    // Needed because a content:// URI often contains a number instead of the file's name.
    AsyncFunction("describeFile") { uri: String -> about(Uri.parse(uri)) }
  }

  private val opened get() = appContext.currentActivity?.intent

  @Suppress("DEPRECATION")
  private fun lateAnswerOf(intent: Intent): Intent? = intent.getParcelableExtra<Parcelable>(LATE_ANSWER) as? Intent

  /** Pickers return several files as a list. Some also return a single file as a list. */
  private fun chosenIn(answer: Intent): List<Uri> {
    val listed = answer.clipData?.let { clip -> (0 until clip.itemCount).mapNotNull { clip.getItemAt(it).uri } }
    return (listOfNotNull(answer.data) + listed.orEmpty()).distinct()
  }

  /** Null without a file, and for several files, which the sharing library reads itself. */
  @Suppress("DEPRECATION")
  private fun streamOf(intent: Intent): Uri? =
    intent.getParcelableExtra<Parcelable>(Intent.EXTRA_STREAM) as? Uri

  /** Links on web pages can also contain a text, which the user hasn't shared. */
  private fun wordsOf(intent: Intent): String? =
    if (intent.hasCategory(Intent.CATEGORY_BROWSABLE)) null
    else intent.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString()

  private val resolver get() = appContext.reactContext?.contentResolver

  private fun about(uri: Uri) = mapOf("name" to nameOf(uri), "mimeType" to typeOf(uri))

  private fun typeOf(uri: Uri): String? = runCatching { resolver?.getType(uri) }.getOrNull()

  private fun nameOf(uri: Uri): String? = runCatching {
    resolver?.query(uri, arrayOf(OpenableColumns.DISPLAY_NAME), null, null, null)?.use {
      if (it.moveToFirst()) it.getString(0) else null
    }
  }.getOrNull()
}
