/** The settings of the build. The file .env describes each one and has its default. */
const env = import.meta.env

export const defaultApiBaseUrl: string = env.VITE_API_URL || globalThis.location?.origin || ''
export const storageUrl: string = env.VITE_STORAGE_URL || `${defaultApiBaseUrl}/storage/upload`
export const defaultPassword: string = env.VITE_DEFAULT_PASSWORD

/** The address of a picture such as `brv2/home/none-list.png`. With VITE_ASSET_HOST, it comes from another host. */
export const asset = (path: string) => `${env.VITE_ASSET_HOST || '.'}/${path}`
