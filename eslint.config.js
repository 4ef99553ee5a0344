const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

/** A folder of `src` imports only from the lines below its own. */
const FOLDERS = [
  ['screens'],
  ['shell'],
  ['listing-detail'],
  ['profile'],
  ['sell'],
  ['sharing'],
  ['chat'],
  ['deals', 'browse'],
  ['search', 'auth', 'moderation'],
  ['notifications'],
  ['listing-cards', 'chat-cards', 'image-viewer', 'media-editor'],
  ['drawing', 'guidance'],
  ['data'],
  ['ui'],
];

const orderOfFolders = FOLDERS.flatMap((line, index) =>
  line.map((folder) => ({
    target: `./src/${folder}`,
    from: FOLDERS.slice(0, index + 1)
      .flat()
      .filter((other) => other !== folder)
      .map((other) => `./src/${other}`),
    message: 'A folder imports only from those below it: move what both need down.',
  })),
).filter(({ from }) => from.length > 0);

module.exports = defineConfig([
  expo,
  {
    ignores: ['dist/*', 'build/*', 'android/*', 'ios/*', '.expo/*', '.local/*', 'public/*'],
  },
  {
    rules: {
      'react-hooks/exhaustive-deps': 'error',
      // What the compiler cannot read, it silently leaves unmemoised.
      'react-hooks/todo': 'error',
      'no-console': ['error', { allow: ['warn', 'error'] }],
    },
  },
  {
    files: ['scripts/**', 'local-backend/**', 'supabase/**', 'e2e/**'],
    rules: { 'no-console': 'off', 'react-hooks/rules-of-hooks': 'off' },
  },
  {
    files: ['src/**'],
    // An avatar shows a stored photo: the kit's one look upwards. Tests may join any folders.
    ignores: ['src/ui/controls/Avatar.tsx', '**/*.test.*'],
    rules: { 'import/no-restricted-paths': ['error', { zones: orderOfFolders }] },
  },
  {
    files: ['src/**/*.tsx'],
    ignores: ['**/*.test.tsx', 'src/data/language.tsx', 'src/ui/gallery/Gallery.tsx'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          name: '@/ui/i18n',
          importNames: ['default'],
          message: 'A view follows a change of language only through useTranslate().',
        },
      ],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/ui/controls/PlainPressable.tsx'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: 'react-native',
          importNames: ['Pressable'],
          message: "It ignores hitSlop on the web: take the kit's Pressable or PlainPressable.",
        },
      ],
    },
  },
  { files: ['**/*.cjs'], languageOptions: { globals: { __dirname: 'readonly' } } },
  {
    // The factory of a mock runs before the imports of its file.
    files: ['src/test-setup.ts'],
    rules: { '@typescript-eslint/no-require-imports': 'off' },
  },
]);
