package app.duriv.drawnpictures

import android.graphics.Bitmap
import android.graphics.drawable.BitmapDrawable
import android.os.Build
import android.view.View
import android.view.ViewGroup
import android.widget.ImageView
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Prepares a view for a screenshot: copies images from graphics memory, from where they can't be drawn into a file. */
class DrawnPicturesModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("DrawnPictures")

    AsyncFunction("bringPictures") { tag: Int ->
      bringPictures(appContext.findView<View>(tag))
    }.runOnQueue(Queues.MAIN)
  }

  private fun bringPictures(view: View?) {
    if (view is ViewGroup) for (place in 0 until view.childCount) bringPictures(view.getChildAt(place))
    if (view is ImageView) bringPicture(view)
  }

  private fun bringPicture(view: ImageView) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    val bitmap = (view.drawable as? BitmapDrawable)?.bitmap ?: return
    if (bitmap.isRecycled || bitmap.config != Bitmap.Config.HARDWARE) return
    val copy = bitmap.copy(Bitmap.Config.ARGB_8888, false) ?: return
    view.setImageDrawable(BitmapDrawable(view.resources, copy))
  }
}
