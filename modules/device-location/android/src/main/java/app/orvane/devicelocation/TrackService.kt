package app.orvane.devicelocation

import android.app.Notification
import android.app.NotificationChannel
import android.app.NotificationManager
import android.app.PendingIntent
import android.app.Service
import android.content.Context
import android.content.Intent
import android.os.Build
import android.os.IBinder
import android.util.Log

/**
 * Keeps the positions coming in the background. Without this service Android 8 and later give an app there only a few
 * positions an hour, or end it.
 */
class TrackService : Service() {
  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    try {
      startForeground(NOTICE, notice(intent?.getStringExtra("title"), intent?.getStringExtra("body")))
    } catch (error: RuntimeException) { // the permission is gone, or the app is no longer in front
      Log.w("TrackService", "Android refuses the service", error)
      isWanted = false
    }
    running = this // only now, because `stop` may end the service as soon as this is set
    if (!isWanted) stopSelf(startId) // with the id, so that a newer start is not stopped too
    return START_NOT_STICKY
  }

  override fun onDestroy() {
    running = null
  }

  private fun notice(title: String?, body: String?): Notification {
    val channel = NotificationChannel(CHANNEL, applicationInfo.loadLabel(packageManager), NotificationManager.IMPORTANCE_LOW)
    (getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager).createNotificationChannel(channel)
    val icon = resources.getIdentifier("ic_notification", "drawable", packageName)
    val app = packageManager.getLaunchIntentForPackage(packageName)
    return Notification.Builder(this, CHANNEL)
      .setSmallIcon(if (icon == 0) applicationInfo.icon else icon)
      .setContentTitle(title)
      .setContentText(body)
      .setContentIntent(app?.let { PendingIntent.getActivity(this, 0, it, PendingIntent.FLAG_IMMUTABLE) })
      .build()
  }

  companion object {
    private const val CHANNEL = "device-location"
    private const val NOTICE = 481700

    @Volatile private var isWanted = false
    @Volatile private var running: TrackService? = null

    fun start(context: Context, title: String?, body: String?) {
      if (isWanted || Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
      isWanted = true
      try {
        val service = Intent(context, TrackService::class.java)
        context.startForegroundService(service.putExtra("title", title).putExtra("body", body))
      } catch (error: RuntimeException) {
        Log.w("TrackService", "Android refuses the service while the app is not in front", error)
        isWanted = false
      }
    }

    /** Ends the service. One that has only been requested must first come to the front, or Android ends the app. */
    fun stop() {
      isWanted = false
      running?.stopSelf()
    }
  }
}
