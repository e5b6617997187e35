import { useEffect, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';

/** For waits that are mostly over before a spinner would be more than a flicker. */
export function LateSpinner({ after }: { after: number }) {
  const { colors } = useTheme();
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), after);
    return () => clearTimeout(timer);
  }, [after]);
  return late && <ActivityIndicator color={colors.textDim} />;
}
