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
 * Lets a call go on behind other apps and with the screen off, and says so in a notification. The scripts of the app
 * would sleep there without a task of their own.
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
    // The call may be over before the system gets here.
    if (!isShown || CallSound.running == null) finish()
    else super.onStartCommand(intent, flags, startId)
    // Started anew by the system, it would have no call.
    return START_NOT_STICKY
  }

  override fun getTaskConfig(intent: Intent?) =
    HeadlessJsTaskConfig("CallSound", Arguments.createMap(), 0, true)

  private fun show(types: Int): Boolean = runCatching {
    ServiceCompat.startForeground(this, NOTIFICATION, requireNotNull(notification), types)
  }.isSuccess

  /** The system wants to know of it before the first picture. */
  fun showsScreen(): Boolean = show(
    ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE or ServiceInfo.FOREGROUND_SERVICE_TYPE_MEDIA_PROJECTION,
  )

  fun finish() {
    ServiceCompat.stopForeground(this, ServiceCompat.STOP_FOREGROUND_REMOVE)
    stopSelf()
  }

  /** Who takes the app off the list of those that run wants no call, either. */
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

    /** False when the system doesn't allow it: then the call is one for the open app only. */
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
