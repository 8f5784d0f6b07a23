package app.orvane.devicelocation

import android.content.Context
import android.content.Intent
import android.location.Location
import android.location.LocationManager
import android.os.Bundle
import android.util.Log
import expo.modules.core.interfaces.DoNotStrip
import expo.modules.core.interfaces.LifecycleEventListener
import expo.modules.interfaces.taskManager.TaskConsumer
import expo.modules.interfaces.taskManager.TaskInterface
import expo.modules.interfaces.taskManager.TaskManagerUtilsInterface

/**
 * Passes positions to a task of the app. The task manager creates it by its name, also when the system starts the app
 * again.
 */
@DoNotStrip
class TrackConsumer @DoNotStrip constructor(context: Context, utils: TaskManagerUtilsInterface?) :
  TaskConsumer(context, utils), LifecycleEventListener {
  /** The app's own context: the one in the constructor belongs to React, and is gone after a reload. */
  private val app = context.applicationContext
  private var task: TaskInterface? = null

  override fun taskType() = "device-location"

  override fun didRegister(task: TaskInterface) {
    this.task = task
    start(task)
  }

  override fun setOptions(options: Map<String, Any>) {
    task?.let { start(it) }
  }

  private fun start(task: TaskInterface) {
    val number = { name: String -> task.options[name] as? Number ?: 0 } // a stored number comes back as another type
    val manager = app.locationManager
    val target = taskManagerUtils.createTaskIntent(app, task)
    try {
      manager.requestLocationUpdates(
        manager.bestProvider,
        number("interval").toLong(),
        number("distance").toFloat(),
        target,
      )
      hold(task)
    } catch (error: RuntimeException) {
      // The permission may be gone when the system starts the app again. That must not crash the app.
      Log.w("TrackConsumer", "Android gives no positions", error)
    }
  }

  private fun hold(task: TaskInterface) =
    TrackService.start(app, task.options["title"] as? String, task.options["body"] as? String)

  override fun didReceiveBroadcast(intent: Intent) {
    @Suppress("DEPRECATION") // the newer way fails on some phones with Android 13
    val found = intent.getParcelableExtra<Location>(LocationManager.KEY_LOCATION_CHANGED) ?: return
    task?.execute(Bundle().apply { putParcelableArrayList("locations", arrayListOf(found.toBundle())) }, null)
  }

  override fun didUnregister() {
    val target = taskManagerUtils.createTaskIntent(app, task)
    app.locationManager.removeUpdates(target)
    target.cancel()
    TrackService.stop()
    task = null
  }

  /** Starts the service again, which Android refuses while the app is in the background. */
  override fun onHostResume() {
    task?.let { hold(it) }
  }

  override fun onHostPause() {}

  override fun onHostDestroy() {}
}
