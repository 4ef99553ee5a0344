const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

module.exports = defineConfig([
  expo,
  {
    ignores: [
      'dist/*',
      'build/*',
      'android/*',
      'ios/*',
      '.expo/*',
      '.local/*',
      'supabase/functions/*',
      'public/*',
    ],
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
    rules: { 'no-console': 'off' },
  },
  {
    files: ['src/**/*.tsx'],
    ignores: ['**/*.test.tsx', 'src/shell/language.tsx', 'src/ui/gallery/Gallery.tsx'],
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
  { files: ['**/*.cjs'], languageOptions: { globals: { __dirname: 'readonly' } } },
  {
    // The factory of a mock runs before the imports of its file.
    files: ['src/test-setup.ts'],
    rules: { '@typescript-eslint/no-require-imports': 'off' },
  },
]);
