package app.duriv.callsound

import expo.modules.kotlin.records.Field
import expo.modules.kotlin.records.Record

class CallOptions : Record {
  @Field
  val notificationTitle: String = ""

  @Field
  val notificationText: String = ""

  @Field
  val notificationEnd: String = ""

  @Field
  val notificationChannel: String = ""
}
