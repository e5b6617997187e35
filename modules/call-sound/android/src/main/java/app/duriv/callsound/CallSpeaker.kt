package app.duriv.callsound

import android.media.AudioAttributes
import android.media.AudioFormat
import android.media.AudioManager
import android.media.AudioTrack
import java.util.concurrent.LinkedBlockingQueue
import kotlin.concurrent.thread

/** So much is handed to the system at once: what it has got can't be taken back piece by piece. */
private const val STEP_BYTES = 40 * BYTES_PER_MS
private const val BYTES_PER_FRAME = 2

/** Plays as a phone call does. Speech comes faster than it can be heard, and waits here. */
internal class CallSpeaker {
  private val track = AudioTrack(
    AudioAttributes.Builder()
      .setUsage(AudioAttributes.USAGE_VOICE_COMMUNICATION)
      .setContentType(AudioAttributes.CONTENT_TYPE_SPEECH)
      .build(),
    AudioFormat.Builder()
      .setSampleRate(RATE)
      .setChannelMask(AudioFormat.CHANNEL_OUT_MONO)
      .setEncoding(AudioFormat.ENCODING_PCM_16BIT)
      .build(),
    maxOf(4 * STEP_BYTES, AudioTrack.getMinBufferSize(RATE, AudioFormat.CHANNEL_OUT_MONO, AudioFormat.ENCODING_PCM_16BIT)),
    AudioTrack.MODE_STREAM,
    AudioManager.AUDIO_SESSION_ID_GENERATE,
  )
  private val steps = LinkedBlockingQueue<ByteArray>()
  private val lock = Any()

  /** Of what was said since the last silence, so much has not yet gone to the system, and so much has. */
  private var waitingBytes = 0
  private var writtenBytes = 0
  private var isHeld = false

  @Volatile
  private var isWanted = true

  init {
    track.play()
    thread(name = "call-speaker", block = ::speak)
  }

  private fun speak() {
    while (true) {
      val step = steps.take()
      if (!isWanted) break
      if (takeOver(step) && track.write(step, 0, step.size) < 0) break
    }
    track.release()
  }

  /** False for what was silenced a moment ago. */
  private fun takeOver(step: ByteArray): Boolean = synchronized(lock) {
    if (waitingBytes < step.size) return false
    waitingBytes -= step.size
    writtenBytes += step.size
    return true
  }

  fun play(pcm: ByteArray) {
    synchronized(lock) { waitingBytes += pcm.size }
    for (at in pcm.indices step STEP_BYTES) steps.add(pcm.copyOfRange(at, minOf(at + STEP_BYTES, pcm.size)))
  }

  fun hush() = synchronized(lock) {
    steps.clear()
    waitingBytes = 0
    writtenBytes = 0
    track.pause()
    track.flush()
    if (!isHeld) track.play()
  }

  /** Another call, or an alarm, is to be heard first. What waits goes on after it. */
  fun hold(held: Boolean) = synchronized(lock) {
    isHeld = held
    if (!isWanted) return
    if (held) track.pause() else track.play()
  }

  fun waitingMs(): Int = synchronized(lock) {
    if (!isWanted) return 0
    val heardBytes = track.playbackHeadPosition * BYTES_PER_FRAME
    maxOf(0, waitingBytes + writtenBytes - heardBytes) / BYTES_PER_MS
  }

  fun stop() {
    isWanted = false
    runCatching {
      track.pause()
      track.flush()
    }
    // Wakes the thread, which releases the track.
    steps.offer(ByteArray(0))
  }
}
