package app.duriv.callsound

import android.media.AudioAttributes
import android.media.AudioFormat
import android.media.AudioManager
import android.media.AudioTrack
import android.os.Build
import java.util.concurrent.LinkedBlockingQueue
import kotlin.concurrent.thread

/** Small, because sound that was given to the system can't be taken back. */
private const val STEP_BYTES = 40 * BYTES_PER_MS
private const val BYTES_PER_FRAME = 2
private const val PAUSE_MS = 20L

private class Step(val pcm: ByteArray, val speech: Int)

/** Plays speech in the mode of phone calls. Speech arrives faster than it is played and is queued here. */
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
  private val steps = LinkedBlockingQueue<Step>()
  private val lock = Any()

  /** Incremented by `hush`. Queued steps with an older number are skipped. */
  @Volatile
  private var speech = 0

  /** Since the last `hush`: bytes still in the queue, and bytes already given to the system. */
  private var waitingBytes = 0
  private var writtenBytes = 0
  private var isHeld = false

  @Volatile
  private var isWanted = true

  init {
    // By default, playback resumes only when the buffer is full, so a short "Yes" would wait for the next words.
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) track.setStartThresholdInFrames(1)
    track.play()
    thread(name = "call-speaker", block = ::speak)
  }

  private fun speak() {
    while (isWanted && write(steps.take())) Unit
    // Locked, because using the track after its release would crash the app.
    synchronized(lock) {
      isWanted = false
      track.release()
    }
  }

  private fun write(step: Step): Boolean {
    var at = 0
    while (isWanted && step.speech == speech && step.pcm.size - at >= BYTES_PER_FRAME) {
      val length = track.write(step.pcm, at, step.pcm.size - at)
      if (length < 0) return false
      // A paused track with a full buffer accepts nothing and returns at once.
      if (length == 0) Thread.sleep(PAUSE_MS)
      at += length
      synchronized(lock) {
        if (step.speech == speech) {
          waitingBytes -= length
          writtenBytes += length
        }
      }
    }
    return true
  }

  fun play(pcm: ByteArray) {
    synchronized(lock) {
      if (!isWanted) return
      waitingBytes += pcm.size
      for (at in pcm.indices step STEP_BYTES) {
        steps.add(Step(pcm.copyOfRange(at, minOf(at + STEP_BYTES, pcm.size)), speech))
      }
    }
  }

  fun hush() {
    synchronized(lock) {
      if (!isWanted) return
      speech += 1
      steps.clear()
      waitingBytes = 0
      writtenBytes = 0
      track.pause()
      track.flush()
      if (!isHeld) track.play()
    }
  }

  fun hold(held: Boolean) {
    synchronized(lock) {
      isHeld = held
      if (!isWanted) return
      if (held) track.pause() else track.play()
    }
  }

  fun waitingMs(): Int {
    synchronized(lock) {
      if (!isWanted) return 0
      val heardBytes = track.playbackHeadPosition * BYTES_PER_FRAME
      return maxOf(0, waitingBytes + writtenBytes - heardBytes) / BYTES_PER_MS
    }
  }

  fun stop() {
    isWanted = false
    runCatching {
      track.pause()
      track.flush()
    }
    // Wakes the playing thread, which then releases the track.
    steps.offer(Step(ByteArray(0), speech))
  }
}
