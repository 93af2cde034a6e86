/* Small pictures that come with the app. */

export const fileTypeIcon = './static/common/file-type-icon.png'
export const addIcon = './static/common/add.png'
export const deleteIcon = './static/common/delete-icon.png'
export const uploadIcon = './static/common/upload-icon.png'
export const settingsIcon = './static/common/set-icon.png'
export const downIcon = './static/common/down-icon.png'
export const copyIcon = './static/common/copy-icon.png'
