/*
 * Asks a yes-or-no question in the system's dialog and turns its callbacks into a promise.
 */
import { Alert } from 'react-native';

export type SystemQuestion = { title: string; message: string; cancel: string; confirm: string };

export const askInSystemAlert = ({ title, message, cancel, confirm }: SystemQuestion): Promise<boolean> =>
  new Promise((answer) => {
    // Dismissing counts as cancelling. Without `onDismiss`, a tap beside the dialog would leave
    // the promise pending.
    Alert.alert(
      title,
      message,
      [
        { text: cancel, style: 'cancel', onPress: () => answer(false) },
        { text: confirm, onPress: () => answer(true) },
      ],
      { cancelable: true, onDismiss: () => answer(false) },
    );
  });
