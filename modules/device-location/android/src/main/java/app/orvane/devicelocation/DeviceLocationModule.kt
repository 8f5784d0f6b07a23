package app.orvane.devicelocation

import android.content.Context
import android.location.Location
import android.location.LocationListener
import android.location.LocationManager
import android.os.Build
import android.os.Bundle
import android.os.Looper
import android.os.SystemClock
import com.google.android.gms.common.ConnectionResult
import com.google.android.gms.common.GoogleApiAvailability
import expo.modules.interfaces.taskManager.TaskManagerInterface
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Positions from Android itself, for phones without Google's services. */
class DeviceLocationModule : Module() {
  private val context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()
  private val tasks
    get() = appContext.legacyModule<TaskManagerInterface>() ?: throw IllegalStateException("There is no task manager")

  /** Used on the main thread only. */
  private val watches = mutableMapOf<Int, Watch>()

  override fun definition() = ModuleDefinition {
    Name("DeviceLocationModule")
    Events("position")

    Constant("hasGoogleServices") {
      GoogleApiAvailability.getInstance().isGooglePlayServicesAvailable(context) == ConnectionResult.SUCCESS
    }

    AsyncFunction("getLastKnown") { maxAge: Double ->
      val manager = context.locationManager
      manager.getLastKnownLocation(manager.bestProvider)?.takeIf { it.age <= maxAge }?.toBundle()
    }

    AsyncFunction("watch") { id: Int, interval: Double, distance: Double ->
      val watch = Watch(context.locationManager, interval.toLong(), distance.toFloat()) {
        sendEvent("position", Bundle().apply {
          putInt("id", id)
          putBundle("found", it.toBundle())
        })
      }
      watch.resume()
      watches[id] = watch
    }.runOnQueue(Queues.MAIN)
    AsyncFunction("endWatch") { id: Int -> watches.remove(id)?.pause() }.runOnQueue(Queues.MAIN)

    AsyncFunction("startTask") { name: String, options: Map<String, Any> ->
      tasks.registerTask(name, TrackConsumer::class.java, options)
    }
    AsyncFunction("stopTask") { name: String -> tasks.unregisterTask(name, TrackConsumer::class.java) }
    AsyncFunction("hasTask") { name: String -> tasks.taskHasConsumerOfClass(name, TrackConsumer::class.java) }

    // A permission that was given for one time only may be gone. That must not crash the app.
    OnActivityEntersForeground { watches.values.forEach { runCatching(it::resume) } }
    OnActivityEntersBackground { watches.values.forEach { it.pause() } }
    OnDestroy { watches.values.forEach { it.pause() } }
  }
}

private class Watch(
  private val manager: LocationManager,
  private val interval: Long,
  private val distance: Float,
  private val report: (Location) -> Unit,
) : LocationListener {
  /** Starts the updates. While the location is switched off none come; they begin by themselves once it is on. */
  fun resume() = manager.requestLocationUpdates(manager.bestProvider, interval, distance, this, Looper.getMainLooper())

  fun pause() = manager.removeUpdates(this)

  override fun onLocationChanged(location: Location) = report(location)

  // Up to Android 10 the system calls these methods, and an app without them crashes.
  override fun onProviderEnabled(provider: String) {}

  override fun onProviderDisabled(provider: String) {}

  @Deprecated("Newer systems do not call it")
  override fun onStatusChanged(provider: String?, status: Int, extras: Bundle?) {}
}

internal val Context.locationManager
  get() = getSystemService(Context.LOCATION_SERVICE) as LocationManager

/** The satellites, which a flight's record needs. The networks are only for devices that cannot receive satellites. */
internal val LocationManager.bestProvider
  get() =
    if (LocationManager.GPS_PROVIDER in allProviders) LocationManager.GPS_PROVIDER else LocationManager.NETWORK_PROVIDER

/** The age in milliseconds, by the time since the phone was started: the clock that the user sees may be wrong. */
private val Location.age
  get() = (SystemClock.elapsedRealtimeNanos() - elapsedRealtimeNanos) / 1e6

internal fun Location.toBundle(): Bundle {
  val coords = Bundle()
  val put = { name: String, value: Double? ->
    if (value == null) coords.putString(name, null) else coords.putDouble(name, value)
  }
  val isNew = Build.VERSION.SDK_INT >= Build.VERSION_CODES.O
  put("latitude", latitude)
  put("longitude", longitude)
  put("accuracy", if (hasAccuracy()) accuracy.toDouble() else null)
  put("altitude", if (hasAltitude()) altitude else null)
  put("altitudeAccuracy", if (isNew && hasVerticalAccuracy()) verticalAccuracyMeters.toDouble() else null)
  put("heading", if (hasBearing()) bearing.toDouble() else null)
  put("speed", if (hasSpeed()) speed.toDouble() else null)
  return Bundle().apply {
    putBundle("coords", coords)
    putDouble("timestamp", time.toDouble())
  }
}
