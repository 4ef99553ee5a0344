import { act, fireEvent, screen } from '@testing-library/react-native';

/** The web view of the captcha. */
export const captchaPage = () => screen.getByTestId('web-view');

export const postFromCaptcha = (message: object) =>
  fireEvent(captchaPage(), 'message', { nativeEvent: { data: JSON.stringify(message) } });

export const passCaptcha = (token: string) =>
  act(async () => postFromCaptcha({ type: 'token', token }));

export const button = (name: string) => screen.getByRole('button', { name });

export const press = (name: string) => act(async () => void fireEvent.press(button(name)));

export const type = (label: string, text: string) =>
  act(async () => fireEvent.changeText(screen.getByLabelText(label), text));

export const pressReturn = (label: string) =>
  act(async () => fireEvent(screen.getByLabelText(label), 'submitEditing'));

export const passSeconds = (seconds: number) =>
  act(async () => jest.advanceTimersByTime(seconds * 1000));
