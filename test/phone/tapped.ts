export const tapped = (conversationId: string) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: {
    date: Date.now(),
    request: {
      identifier: `reply in ${conversationId}`,
      content: {
        title: 'QEL AI',
        body: 'Done',
        data: { type: 'ai_reply', conversationId, route: `/chat/${conversationId}` },
      },
      trigger: { type: 'push' },
    },
  },
});
