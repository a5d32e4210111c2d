package app.parmel

import com.facebook.react.modules.network.NetworkingModule
import com.facebook.react.modules.network.OkHttpClientProvider
import com.facebook.react.modules.websocket.WebSocketModule
import java.net.Inet6Address
import java.util.concurrent.TimeUnit.SECONDS
import okhttp3.ConnectionPool
import okhttp3.Dns
import okhttp3.Interceptor
import okhttp3.Protocol
import okhttp3.RequestBody
import okhttp3.Response
import okhttp3.internal.http2.ErrorCode
import okhttp3.internal.http2.StreamResetException
import okio.BufferedSink

/**
 * Sets up the HTTP client for all requests, uploads, pictures and the live connection on Android. Without it, they
 * would wait for minutes on a dead connection. `app.config.js` copies this file into the native project, and adds the
 * call of this function before anything is sent.
 */
fun setUpHttpClient() {
  OkHttpClientProvider.setOkHttpClientFactory {
    val connections = ConnectionPool()
    OkHttpClientProvider.createClientBuilder()
      .connectionPool(connections)
      .dns(IPv4First)
      .connectTimeout(10, SECONDS)
      // Closes a connection that does not answer a ping.
      .pingInterval(30, SECONDS)
      .addInterceptor(SendOnce(connections))
      .build()
  }
  // Only uploads use this module, because Expo's `fetch` has its own client. On a slow connection, a ping would wait
  // behind the photo, and the upload would be aborted. HTTP/1 has no pings.
  NetworkingModule.setCustomClientBuilder { client -> client.protocols(listOf(Protocol.HTTP_1_1)) }
  WebSocketModule.setCustomClientBuilder { client ->
    // This timeout only applies until the live connection is open. From then on, the app sends its own pings, but not
    // in the background, where they would keep the phone awake.
    client.readTimeout(10, SECONDS).pingInterval(0, SECONDS)
  }
}

/** Tries IPv4 addresses first, because in many networks the IPv6 addresses cannot be reached. */
private object IPv4First : Dns {
  override fun lookup(hostname: String) = Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/**
 * If a connection breaks before the response, the client sends the request again by itself, and an invoice that had
 * already arrived would be created twice. So a request with a body is only sent again if it has an idempotency key.
 */
private class SendOnce(private val connections: ConnectionPool) : Interceptor {
  private var protocol: Protocol? = null

  override fun intercept(chain: Interceptor.Chain): Response {
    var request = chain.request()
    val body = request.body
    if (body != null && request.header("idempotency-key") == null) {
      request = request.newBuilder().method(request.method, OneShot(body)).build()
      // With HTTP/1, the client does not notice that the service has closed an idle connection, and a request sent on
      // it would be lost. So all idle connections are closed first; those in use stay open.
      if (protocol == Protocol.HTTP_1_1) connections.evictAll()
    }
    val response =
      try {
        chain.proceed(request)
      } catch (reset: StreamResetException) {
        // The service is closing the connection and has not processed the request, so it is safe to send it again.
        if (reset.errorCode != ErrorCode.REFUSED_STREAM) throw reset
        chain.proceed(request)
      }
    protocol = response.protocol
    return response
  }
}

private class OneShot(private val body: RequestBody) : RequestBody() {
  override fun isOneShot() = true
  override fun contentType() = body.contentType()
  override fun contentLength() = body.contentLength()
  override fun writeTo(sink: BufferedSink) = body.writeTo(sink)
}
