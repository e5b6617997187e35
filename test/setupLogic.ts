// Phones lack some of what Node has: what uses it works here, and fails there.
Reflect.deleteProperty(AbortSignal.prototype, 'throwIfAborted');
