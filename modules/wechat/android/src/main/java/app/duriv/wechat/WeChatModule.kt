package app.duriv.wechat

import android.content.Context
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class WeChatModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("QelWeChat")

    Function("isConfigured") { WeChat.isConfigured(context) }

    AsyncFunction("isInstalled") { WeChat.api(context)?.isWXAppInstalled == true }

    AsyncFunction("authorize") { state: String, promise: Promise -> WeChat.authorize(context, state, promise) }
      .runOnQueue(Queues.MAIN)
  }
}
