// Signatures only, of Okio 2, written from the public API documentation.
package okio

interface Sink

interface BufferedSink : Sink {
  fun flush()
}

class Buffer

abstract class ForwardingSink(val delegate: Sink) : Sink {
  open fun write(source: Buffer, byteCount: Long): Unit = TODO()
}

fun Sink.buffer(): BufferedSink = TODO()
