import { Text } from '../controls/Text';

/** What went wrong with a form as a whole. */
export function ServerError({ message }: { message?: string | null }) {
  if (!message) return null;
  return (
    <Text accessibilityRole="alert" rung="bodySmall" color="danger" scale="form">
      {message}
    </Text>
  );
}
