package app.duriv.opening

import android.content.Intent
import android.net.Uri
import android.os.Parcelable
import android.provider.OpenableColumns
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The activity's name for a start after which its user is to find all as it was. */
private const val IS_RETURN = "isReturn"

/** And for what a picker has answered to nobody. */
private const val LATE_ANSWER = "lateAnswer"

/**
 * What the app was opened with, as far as no library tells the scripts: that the system had ended it, and what was
 * chosen in a picker behind which that happened. Of what is shared: a single file that is a plain text, words below
 * files, and words that have colours or are called something else than a plain text.
 */
class OpeningModule : Module() {
  /** What reached the app while it ran; what it was started with stays with the activity. */
  private var arrived: Intent? = null

  override fun definition() = ModuleDefinition {
    Name("Opening")

    OnNewIntent { arrived = it }

    // Answered once: scripts that start anew later follow no end of the app.
    Function("takeReturn") {
      val isReturn = opened?.getBooleanExtra(IS_RETURN, false) == true
      opened?.removeExtra(IS_RETURN)
      isReturn
    }

    AsyncFunction("takeSharedRest") {
      val intent = arrived ?: opened
      val stream = intent?.let(::streamOf)
      val words = intent?.let(::wordsOf)
      arrived = null
      // Taken once, also when the scripts of the app start anew.
      for (taken in listOf(intent, opened)) {
        taken?.removeExtra(Intent.EXTRA_STREAM)
        taken?.removeExtra(Intent.EXTRA_TEXT)
      }
      mapOf("file" to stream?.toString(), "words" to words)
    }

    AsyncFunction("takeLatePicks") {
      val chosen = opened?.let(::lateAnswerOf)?.let(::chosenIn).orEmpty()
      opened?.removeExtra(LATE_ANSWER)
      chosen.map { mapOf("uri" to it.toString()) + about(it) }
    }

    // Of a file of another app. Its address often holds only a number.
    AsyncFunction("describeFile") { uri: String -> about(Uri.parse(uri)) }
  }

  private val opened get() = appContext.currentActivity?.intent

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

  /** Links of web pages may bring words, too, but nobody has shared those. */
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
