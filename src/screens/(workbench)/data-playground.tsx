export { DataPlayground as default } from '@/shell/data-playground/DataPlayground';
