package app.duriv.callsound

import android.content.Context
import android.content.Intent
import android.graphics.Bitmap
import android.graphics.PixelFormat
import android.hardware.display.DisplayManager
import android.hardware.display.VirtualDisplay
import android.media.Image
import android.media.ImageReader
import android.media.projection.MediaProjection
import android.media.projection.MediaProjectionManager
import android.os.Handler
import android.os.HandlerThread
import android.util.Base64
import java.io.ByteArrayOutputStream

private const val LONGEST_SIDE = 768
private const val QUALITY = 72
private const val PICTURE_EVERY_MS = 1000L

/** Sends the phone's screen as small JPEG images in base64, at most one a second and only when it has changed. */
internal class CallScreen(
  context: Context,
  result: Int,
  data: Intent,
  private val onPicture: (String) -> Unit,
  private val onStopped: () -> Unit,
) {
  // Created first, because this throws if Android refuses: nothing else has to be released then.
  private val projection: MediaProjection = requireNotNull(
    (context.getSystemService(Context.MEDIA_PROJECTION_SERVICE) as MediaProjectionManager)
      .getMediaProjection(result, data),
  )
  private val thread = HandlerThread("call-screen").apply { start() }
  private val handler = Handler(thread.looper)
  private val reader: ImageReader
  private var display: VirtualDisplay? = null

  private var newest: Image? = null
  private var isOver = false

  private val callback = object : MediaProjection.Callback() {
    override fun onStop() {
      if (isOver) return
      stop()
      onStopped()
    }
  }

  init {
    val screen = context.resources.displayMetrics
    val scale = minOf(1f, LONGEST_SIDE.toFloat() / maxOf(screen.widthPixels, screen.heightPixels))
    val width = (screen.widthPixels * scale).toInt()
    val height = (screen.heightPixels * scale).toInt()
    reader = ImageReader.newInstance(width, height, PixelFormat.RGBA_8888, 3)
    reader.setOnImageAvailableListener({ keepNewest() }, handler)
    projection.registerCallback(callback, handler)
    display = runCatching {
      projection.createVirtualDisplay(
        "call",
        width,
        height,
        screen.densityDpi,
        DisplayManager.VIRTUAL_DISPLAY_FLAG_AUTO_MIRROR,
        reader.surface,
        null,
        handler,
      )
    }.getOrNull()
    if (display == null) {
      stop()
      error("The screen can't be seen")
    }
    handler.post(::send)
  }

  private fun keepNewest() {
    if (isOver) return
    val next = reader.acquireLatestImage() ?: return
    newest?.close()
    newest = next
  }

  private fun send() {
    if (isOver) return
    newest?.let { image ->
      onPicture(jpegOf(image))
      image.close()
    }
    newest = null
    handler.postDelayed(::send, PICTURE_EVERY_MS)
  }

  private fun jpegOf(image: Image): String {
    val plane = image.planes[0]
    // Rows in memory can be padded beyond the image's width.
    val stride = plane.rowStride / plane.pixelStride
    val padded = Bitmap.createBitmap(stride, image.height, Bitmap.Config.ARGB_8888)
    padded.copyPixelsFromBuffer(plane.buffer)
    val picture = Bitmap.createBitmap(padded, 0, 0, image.width, image.height)
    val jpeg = ByteArrayOutputStream()
    picture.compress(Bitmap.CompressFormat.JPEG, QUALITY, jpeg)
    if (picture !== padded) picture.recycle()
    padded.recycle()
    return Base64.encodeToString(jpeg.toByteArray(), Base64.NO_WRAP)
  }

  fun stop() {
    handler.post {
      if (isOver) return@post
      isOver = true
      projection.unregisterCallback(callback)
      display?.release()
      newest?.close()
      reader.close()
      projection.stop()
      thread.quitSafely()
    }
  }
}
