/** Where the product's public pages live. */
export const PUBLIC_WEB_ORIGIN = 'https://quorvane.example'

/** Top-level sections of the web origin that are never pages of the application. */
export const RESERVED_SECTIONS = ['/api', '/downloads', '/auth', '/desktop-auth', '/blog'] as const

export const CLIENT_HEADER = 'X-Quorvane-Client'
export const READ_ID_HEADER = 'X-Quorvane-Read-Id'
export const LINK_PASSWORD_HEADER = 'X-Public-Link-Password'

/** The most bytes of a call that brings a document or a file. */
export const LARGEST_UPLOAD = 20 * 1024 * 1024
