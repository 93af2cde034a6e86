/** The build without subtitles and alternative audio, which cameras don't have. It has the types of the full build. */
declare module 'hls.js/light' {
  export * from 'hls.js'
  export { default } from 'hls.js'
}
