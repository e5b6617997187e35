package app.duriv.callsound

import android.content.Context
import android.content.Intent
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.jni.NativeArrayBuffer
import expo.modules.kotlin.sharedobjects.SharedObject

/** Microphone, loudspeaker and shared screen of one call. However the call ends, `stop` releases them. */
class CallSound(appContext: AppContext) : SharedObject(appContext) {
  private val context: Context = requireNotNull(appContext.reactContext)
  private var route: CallRoute? = null
  private var microphone: CallMicrophone? = null
  private var speaker: CallSpeaker? = null
  private var screen: CallScreen? = null

  /** Returns whether the call can continue in the background. */
  @Synchronized
  fun start(options: CallOptions): Boolean {
    running?.stop()
    running = this
    speaker = CallSpeaker()
    route = CallRoute(context) { isHeld ->
      speaker?.hold(isHeld)
      tell("hold", mapOf("isHeld" to isHeld))
    }
    microphone = CallMicrophone(
      onHeard = { pcm ->
        val hearsItself = microphone?.cancelsEcho != true && route?.isOnLoudspeaker == true
        tell("heard", mapOf("pcm" to NativeArrayBuffer(pcm), "hearsItself" to hearsItself))
      },
      onLost = { endFromOutside(isBroken = true) },
    )
    return CallService.start(context, options)
  }

  fun play(pcm: ByteArray) {
    speaker?.play(pcm)
  }

  fun hush() {
    speaker?.hush()
  }

  fun waitingMs(): Int = speaker?.waitingMs() ?: 0

  @Synchronized
  fun shareScreen(result: Int, data: Intent): Boolean {
    if (running !== this || CallService.running?.showsScreen() != true) return false
    screen?.stop()
    screen = runCatching {
      CallScreen(
        context,
        result,
        data,
        onPicture = { tell("picture", mapOf("jpeg" to it)) },
        onStopped = {
          screen = null
          tell("screenEnded")
        },
      )
    }.getOrNull()
    return screen != null
  }

  fun stopSharing() {
    screen?.stop()
    screen = null
  }

  /** Called when the user returns to the app: another app may have kept the audio focus. */
  fun takeBackSound() {
    route?.takeBackSound()
  }

  fun endFromOutside(isBroken: Boolean = false) {
    tell("ended", mapOf("isBroken" to isBroken))
    stop()
  }

  @Synchronized
  fun stop() {
    stopSharing()
    microphone?.stop()
    microphone = null
    speaker?.stop()
    speaker = null
    route?.leave()
    route = null
    if (running !== this) return
    running = null
    CallService.running?.finish()
  }

  override fun sharedObjectDidRelease() {
    super.sharedObjectDidRelease()
    stop()
  }

  private fun tell(event: String, about: Map<String, Any> = emptyMap()) = emit(event, about)

  companion object {
    /** A new call ends the running one. */
    @Volatile
    var running: CallSound? = null
      private set
  }
}
