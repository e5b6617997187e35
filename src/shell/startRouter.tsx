// For phones. In browsers, `startRouter.web.tsx` loads most screens later.
import 'expo-router/entry';
