import { Redirect } from 'expo-router';
import { Suspense, lazy } from 'react';

// A build carries neither the playground nor its code.
const EditorPlayground = __DEV__
  ? lazy(async () => ({
      default: (await import('@/media-editor/EditorPlayground')).EditorPlayground,
    }))
  : null;

export default function EditorPlaygroundScreen() {
  return EditorPlayground ? (
    <Suspense>
      <EditorPlayground />
    </Suspense>
  ) : (
    <Redirect href="/" />
  );
}
