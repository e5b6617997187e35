package app.duriv.callsound

import android.app.Activity
import android.content.Context
import android.media.projection.MediaProjectionManager
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.kotlin.typedarray.Uint8Array

private const val SCREEN_REQUEST = 7301

/** Microphone and loudspeaker of a voice call, and the screen when the user shows it. */
class CallSoundModule : Module() {
  /** Who waits for the system's question about the screen. */
  private var asking: Pair<CallSound, Promise>? = null

  override fun definition() = ModuleDefinition {
    Name("CallSound")

    Class(CallSound::class) {
      Constructor { CallSound(appContext) }

      AsyncFunction("start") { sound: CallSound, options: CallOptions -> sound.start(options) }
      Function("play") { sound: CallSound, pcm: Uint8Array ->
        sound.play(ByteArray(pcm.byteLength).also { pcm.toDirectBuffer().get(it) })
      }
      Function("hush") { sound: CallSound -> sound.hush() }
      Function("waitingMs") { sound: CallSound -> sound.waitingMs() }
      AsyncFunction("shareScreen") { sound: CallSound, promise: Promise -> askForScreen(sound, promise) }
        .runOnQueue(Queues.MAIN)
      Function("stopSharing") { sound: CallSound -> sound.stopSharing() }
      Function("stop") { sound: CallSound -> sound.stop() }
    }

    OnActivityResult { _, (request, result, data) ->
      if (request != SCREEN_REQUEST) return@OnActivityResult
      val (sound, promise) = asking ?: return@OnActivityResult
      asking = null
      val isAllowed = result == Activity.RESULT_OK && data != null
      promise.resolve(isAllowed && sound.shareScreen(result, requireNotNull(data)))
    }

    OnActivityEntersForeground { CallSound.running?.takeBackSound() }

    OnDestroy { CallSound.running?.stop() }
  }

  private fun askForScreen(sound: CallSound, promise: Promise) {
    val activity = appContext.currentActivity ?: return promise.resolve(false)
    val manager = activity.getSystemService(Context.MEDIA_PROJECTION_SERVICE) as MediaProjectionManager
    asking?.second?.resolve(false)
    asking = sound to promise
    activity.startActivityForResult(manager.createScreenCaptureIntent(), SCREEN_REQUEST)
  }
}
