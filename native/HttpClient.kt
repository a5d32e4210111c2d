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
 * Sets up what all requests, uploads, pictures and the live connection go through on Android. Without it they wait for
 * minutes on a line that has died. `app.config.js` puts this file into the native project and has it called before
 * anything is sent.
 */
fun setUpHttpClient() {
  OkHttpClientProvider.setOkHttpClientFactory {
    val connections = ConnectionPool()
    OkHttpClientProvider.createClientBuilder()
      .connectionPool(connections)
      .dns(IPv4First)
      .connectTimeout(10, SECONDS)
      // A connection that leaves a ping unanswered is given up.
      .pingInterval(30, SECONDS)
      .addInterceptor(SendOnce(connections))
      .build()
  }
  // Uploads alone go through this module: Expo's `fetch` has a client of its own. On a slow line a ping would wait
  // behind the photo, and the upload would be given up. HTTP/1 has no pings.
  NetworkingModule.setCustomClientBuilder { client -> client.protocols(listOf(Protocol.HTTP_1_1)) }
  WebSocketModule.setCustomClientBuilder { client ->
    // This timeout ends once the live connection is open. From then on the app itself asks whether it still lives, but
    // not in the background, where pings would keep the phone awake.
    client.readTimeout(10, SECONDS).pingInterval(0, SECONDS)
  }
}

/** Many networks offer IPv6 addresses that lead nowhere. */
private object IPv4First : Dns {
  override fun lookup(hostname: String) = Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/**
 * When a connection breaks before the answer, the client sends the request again by itself, and an invoice that had
 * arrived is there twice. So only what the service recognises by its key may go out again.
 */
private class SendOnce(private val connections: ConnectionPool) : Interceptor {
  private var protocol: Protocol? = null

  override fun intercept(chain: Interceptor.Chain): Response {
    var request = chain.request()
    val body = request.body
    if (body != null && request.header("idempotency-key") == null) {
      request = request.newBuilder().method(request.method, OneShot(body)).build()
      // With HTTP/1 nobody notices when the service closes an idle connection, and what goes out on it is lost. So the
      // idle ones are closed first; those in use stay.
      if (protocol == Protocol.HTTP_1_1) connections.evictAll()
    }
    val response =
      try {
        chain.proceed(request)
      } catch (reset: StreamResetException) {
        // A service that is just closing the connection refuses what it has not looked at.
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
