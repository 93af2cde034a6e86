/** The player without subtitles and further sound tracks, which cameras don't have. Its types are those of the whole. */
declare module 'hls.js/light' {
  export * from 'hls.js'
  export { default } from 'hls.js'
}
