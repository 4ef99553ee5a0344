import { StyleSheet } from 'react-native';

// Browsers understand these only from a style sheet, not from an inline style.
const styles = StyleSheet.create({
  passThrough: { pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
});

/** For a view that takes no touches itself while its children do. */
export const PASS_THROUGH = styles.passThrough;

/** For a view in which nothing takes touches. */
export const UNTOUCHABLE = styles.untouchable;
