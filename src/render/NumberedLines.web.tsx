export { NumbersInText as NumberedLines } from './NumbersInText';
