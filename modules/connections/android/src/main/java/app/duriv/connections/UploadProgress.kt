package app.duriv.connections

import com.facebook.react.modules.network.ProgressListener
import okhttp3.Interceptor
import okhttp3.RequestBody
import okhttp3.Response
import okio.Buffer
import okio.BufferedSink
import okio.ForwardingSink
import okio.buffer

/** React Native counts each byte of an upload twice, so its progress would end at 200%. */
internal object UploadProgress : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    val body = request.body?.let(::countedOnce) ?: return chain.proceed(request)
    return chain.proceed(request.newBuilder().method(request.method, body).build())
  }

  /** Reads private fields of React Native's `ProgressRequestBody`. Null for other bodies, which report no progress. */
  private fun countedOnce(body: RequestBody): RequestBody? = runCatching {
    fun read(name: String) = body.javaClass.getDeclaredField(name).apply { isAccessible = true }.get(body)
    CountedBody(read("requestBody") as RequestBody, read("progressListener") as ProgressListener)
  }.getOrNull()
}

private class CountedBody(private val body: RequestBody, private val listener: ProgressListener) : RequestBody() {
  // Read once: the length of a file is what is left to read, so it shrinks while the file is sent.
  private val length = body.contentLength()

  override fun contentType() = body.contentType()

  override fun contentLength() = length

  override fun writeTo(sink: BufferedSink) {
    val counter = object : ForwardingSink(sink) {
      private var sent = 0L

      override fun write(source: Buffer, byteCount: Long) {
        super.write(source, byteCount)
        sent += byteCount
        listener.onProgress(sent, length, sent == length)
      }
    }.buffer()
    body.writeTo(counter)
    counter.flush()
  }
}
