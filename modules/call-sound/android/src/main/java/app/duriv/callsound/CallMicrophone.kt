package app.duriv.callsound

import android.annotation.SuppressLint
import android.media.AudioFormat
import android.media.AudioRecord
import android.media.MediaRecorder
import android.media.audiofx.AcousticEchoCanceler
import java.nio.ByteBuffer
import kotlin.concurrent.thread

internal const val RATE = 16_000
internal const val BYTES_PER_MS = 2 * RATE / 1000

private const val PIECE_BYTES = 60 * BYTES_PER_MS

/** Records in the mode of phone calls, in which Android cancels the echo of the other voice. */
@SuppressLint("MissingPermission")
internal class CallMicrophone(
  private val onHeard: (ByteBuffer) -> Unit,
  private val onLost: () -> Unit,
) {
  private val recorder = AudioRecord(
    MediaRecorder.AudioSource.VOICE_COMMUNICATION,
    RATE,
    AudioFormat.CHANNEL_IN_MONO,
    AudioFormat.ENCODING_PCM_16BIT,
    maxOf(4 * PIECE_BYTES, AudioRecord.getMinBufferSize(RATE, AudioFormat.CHANNEL_IN_MONO, AudioFormat.ENCODING_PCM_16BIT)),
  )
  private val canceller: AcousticEchoCanceler?

  val cancelsEcho: Boolean

  @Volatile
  private var isWanted = true

  init {
    if (recorder.state != AudioRecord.STATE_INITIALIZED) {
      recorder.release()
      error("The microphone can't be opened")
    }
    canceller = if (AcousticEchoCanceler.isAvailable()) AcousticEchoCanceler.create(recorder.audioSessionId) else null
    canceller?.enabled = true
    cancelsEcho = canceller?.enabled == true
    recorder.startRecording()
    if (recorder.recordingState != AudioRecord.RECORDSTATE_RECORDING) {
      release()
      error("The microphone is taken")
    }
    thread(name = "call-microphone", block = ::listen)
  }

  private fun listen() {
    val piece = ByteArray(PIECE_BYTES)
    while (isWanted) {
      val length = recorder.read(piece, 0, PIECE_BYTES)
      if (length < 0) break
      // A buffer of exactly this length, because JavaScript sees its whole capacity and ignores its limit.
      if (length > 0) onHeard(ByteBuffer.allocateDirect(length).put(piece, 0, length))
    }
    release()
    if (isWanted) onLost()
  }

  private fun release() {
    canceller?.release()
    recorder.release()
  }

  fun stop() {
    isWanted = false
    // The recording thread releases the recorder, because it may be reading at this moment.
    runCatching { recorder.stop() }
  }
}
