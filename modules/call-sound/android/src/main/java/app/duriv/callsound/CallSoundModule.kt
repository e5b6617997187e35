package app.duriv.callsound

import android.app.Activity
import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.media.AudioManager
import android.media.projection.MediaProjectionManager
import com.facebook.react.bridge.ReactContext
import com.facebook.react.modules.network.CustomClientBuilder
import com.facebook.react.modules.websocket.WebSocketModule
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.kotlin.typedarray.Uint8Array
import java.util.concurrent.TimeUnit
import okhttp3.WebSocket

private const val SCREEN_REQUEST = 7301
private const val PING_SECONDS = 15L
private const val HEADPHONES_GONE = "headphonesGone"

private val SOCKETS by lazy {
  WebSocketModule::class.java.getDeclaredField("webSocketConnections").apply { isAccessible = true }
}

class CallSoundModule : Module() {
  /** The call that is waiting for the user's answer in Android's screen sharing dialog. */
  private var asking: Pair<CallSound, Promise>? = null

  /** Android identifies our audio focus by this listener. */
  private val recording = AudioManager.OnAudioFocusChangeListener { }

  private val headphones = object : BroadcastReceiver() {
    override fun onReceive(context: Context, intent: Intent) = sendEvent(HEADPHONES_GONE)
  }

  override fun definition() = ModuleDefinition {
    Name("CallSound")

    Events(HEADPHONES_GONE)

    OnCreate {
      // With pings, a dead connection is noticed within half a minute.
      WebSocketModule.setCustomClientBuilder(CustomClientBuilder { it.pingInterval(PING_SECONDS, TimeUnit.SECONDS) })
      application?.registerReceiver(headphones, IntentFilter(AudioManager.ACTION_AUDIO_BECOMING_NOISY))
    }

    Function("unsentBytes") { socketId: Int -> socketOf(socketId)?.queueSize()?.toDouble() ?: 0.0 }

    Function("silenceOthers") { isWanted: Boolean -> silenceOthers(isWanted) }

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

    OnDestroy {
      CallSound.running?.stop()
      application?.unregisterReceiver(headphones)
    }
  }

  private val application get() = appContext.reactContext?.applicationContext

  /** Reads a private field of React Native. If the field is ever renamed, `unsentBytes` returns 0. */
  private fun socketOf(id: Int): WebSocket? {
    val module = (appContext.reactContext as? ReactContext)?.getNativeModule(WebSocketModule::class.java)
    return runCatching { (SOCKETS.get(module) as Map<*, *>)[id] as? WebSocket }.getOrNull()
  }

  /** Uses the deprecated call, because it works on all Android versions. */
  @Suppress("DEPRECATION")
  private fun silenceOthers(isWanted: Boolean) {
    val audio = appContext.reactContext?.getSystemService(Context.AUDIO_SERVICE) as? AudioManager ?: return
    if (isWanted) {
      audio.requestAudioFocus(
        recording,
        AudioManager.STREAM_MUSIC,
        AudioManager.AUDIOFOCUS_GAIN_TRANSIENT_EXCLUSIVE,
      )
    } else {
      audio.abandonAudioFocus(recording)
    }
  }

  private fun askForScreen(sound: CallSound, promise: Promise) {
    val activity = appContext.currentActivity ?: return promise.resolve(false)
    val manager = activity.getSystemService(Context.MEDIA_PROJECTION_SERVICE) as MediaProjectionManager
    asking?.second?.resolve(false)
    asking = null
    activity.startActivityForResult(manager.createScreenCaptureIntent(), SCREEN_REQUEST)
    asking = sound to promise
  }
}
