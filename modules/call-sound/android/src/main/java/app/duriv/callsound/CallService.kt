package app.duriv.callsound

import android.app.Notification
import android.app.PendingIntent
import android.content.Context
import android.content.Intent
import android.content.pm.ServiceInfo
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.app.ServiceCompat
import androidx.core.content.ContextCompat
import com.facebook.react.HeadlessJsTaskService
import com.facebook.react.bridge.Arguments
import com.facebook.react.jstasks.HeadlessJsTaskConfig

private const val CHANNEL = "calls"
private const val NOTIFICATION = 7302
private const val END = "app.duriv.callsound.END"

/**
 * A foreground service with a notification, so that a call continues in the background and with the screen off. The
 * headless task keeps JavaScript running there.
 */
class CallService : HeadlessJsTaskService() {
  private var notification: Notification? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    if (intent?.action == END) {
      CallSound.running?.endFromOutside() ?: stopSelf()
      return START_NOT_STICKY
    }
    running = this
    notification = noticeOf(intent)
    val isShown = show(ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE)
    // The call may have ended before Android started the service.
    if (!isShown || CallSound.running == null) finish()
    else super.onStartCommand(intent, flags, startId)
    // Not sticky, because there is no call any more when Android restarts the service.
    return START_NOT_STICKY
  }

  override fun getTaskConfig(intent: Intent?) =
    HeadlessJsTaskConfig("CallSound", Arguments.createMap(), 0, true)

  private fun show(types: Int): Boolean = runCatching {
    ServiceCompat.startForeground(this, NOTIFICATION, requireNotNull(notification), types)
  }.isSuccess

  /** Android requires this declaration before the screen is captured. */
  fun showsScreen(): Boolean = show(
    ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE or ServiceInfo.FOREGROUND_SERVICE_TYPE_MEDIA_PROJECTION,
  )

  fun finish() {
    ServiceCompat.stopForeground(this, ServiceCompat.STOP_FOREGROUND_REMOVE)
    stopSelf()
  }

  /** Removing the app from the list of recent apps ends the call. */
  override fun onTaskRemoved(rootIntent: Intent?) {
    CallSound.running?.endFromOutside()
  }

  override fun onDestroy() {
    super.onDestroy()
    if (running === this) running = null
  }

  private fun noticeOf(intent: Intent?): Notification {
    val textOf = { name: String -> intent?.getStringExtra(name).orEmpty() }
    NotificationManagerCompat.from(this).createNotificationChannel(
      NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW)
        .setName(textOf("channel"))
        .build(),
    )
    val icon = resources.getIdentifier("notification_icon", "drawable", packageName)
    val app = packageManager.getLaunchIntentForPackage(packageName)
    val end = Intent(this, CallService::class.java).setAction(END)
    return NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(if (icon != 0) icon else applicationInfo.icon)
      .setContentTitle(textOf("title"))
      .setContentText(textOf("text"))
      .setCategory(NotificationCompat.CATEGORY_CALL)
      .setOngoing(true)
      .setUsesChronometer(true)
      .setContentIntent(app?.let { PendingIntent.getActivity(this, 0, it, PendingIntent.FLAG_IMMUTABLE) })
      .addAction(0, textOf("end"), PendingIntent.getService(this, 0, end, PendingIntent.FLAG_IMMUTABLE))
      .build()
  }

  companion object {
    @Volatile
    var running: CallService? = null
      private set

    /** Returns false if Android refuses the service; the call then works only while the app is open. */
    fun start(context: Context, options: CallOptions): Boolean {
      val intent = Intent(context, CallService::class.java)
        .putExtra("title", options.notificationTitle)
        .putExtra("text", options.notificationText)
        .putExtra("end", options.notificationEnd)
        .putExtra("channel", options.notificationChannel)
      return runCatching { ContextCompat.startForegroundService(context, intent) }.isSuccess
    }
  }
}
