import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import { FlatList, Text, TextInput } from 'react-native';

import { PlatformWindow } from './PlatformWindow.ios';

jest.mock('react-native-screens', () => ({ FullWindowOverlay: 'FullWindowOverlay' }));
jest.unmock('react-native/Libraries/Components/ScrollView/ScrollView');
jest.unmock('react-native/Libraries/Modal/Modal');

test('a list in a window on iOS scrolls by itself, also when a row of another list opened it', () => {
  const rows = (
    <FlatList testID="inner" data={['León']} renderItem={({ item }) => <Text>{item}</Text>} />
  );
  render(
    <FlatList
      data={['opener']}
      renderItem={() => <PlatformWindow onRequestClose={() => {}}>{rows}</PlatformWindow>}
    />,
  );

  expect(screen.getByTestId('inner').type).toBe('RCTScrollView');
});

test('a window on iOS that another screen covers gives up its keyboard, but not that screen’s', () => {
  const focused = jest.spyOn(TextInput.State, 'currentlyFocusedInput');
  const field = () => ({ blur: jest.fn() }) as never as { blur: jest.Mock };
  const [own, other] = [field(), field()];
  let isFocused = true;
  const listeners = new Set<() => void>();
  const navigation = {
    isFocused: () => isFocused,
    addListener: (_: string, listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
  render(
    <NavigationContext value={navigation as never}>
      <PlatformWindow onRequestClose={() => {}}>
        <TextInput testID="field" />
      </PlatformWindow>
    </NavigationContext>,
  );
  focused.mockReturnValue(own as never);
  fireEvent(screen.getByTestId('field'), 'focus');
  focused.mockReturnValue(other as never);
  isFocused = false;
  act(() => listeners.forEach((listener) => listener()));
  expect(own.blur).toHaveBeenCalledTimes(1);
  expect(other.blur).not.toHaveBeenCalled();
});
